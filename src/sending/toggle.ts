import type { Resource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { sendAndVerify } from './sendAndVerify'

interface ToggleOptions<Thing> {
  isOn: (thing: Thing) => boolean
  send: (thing: Thing, shouldBeOn: boolean) => Promise<Outcome<unknown>>
  /** Returns a copy of the thing with the new state. */
  withToggled: (thing: Thing, isOn: boolean) => Thing
  onToggled?: (isOn: boolean) => void
}

/**
 * Returns the tap handler of a toggle whose endpoint turns something on and off with the same request. Prevents a
 * repeated request from undoing the user's choice (see `sendAndVerify`).
 */
export function useToggle<Thing>(thing: Resource<Thing>, { isOn, send, withToggled, onToggled }: ToggleOptions<Thing>) {
  let isStateKnown = true
  return oneAtATime(async () => {
    const { data } = thing
    if (data === undefined) return
    const shouldBeOn = !isOn(data)
    const isApplied = () => thing.data !== undefined && isOn(thing.data) === shouldBeOn
    async function checkApplied() {
      isStateKnown = await thing.load()
      return isStateKnown ? isApplied() : undefined
    }
    if (!(await sendAndVerify(() => send(data, shouldBeOn), checkApplied, isStateKnown))) return
    if (thing.data !== undefined && !isApplied()) thing.data = withToggled(thing.data, shouldBeOn)
    onToggled?.(shouldBeOn)
  })
}
