import type { Resource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { sendAndVerify } from './sendAndVerify'

interface Turn<Thing> {
  isOn: (thing: Thing) => boolean
  send: (thing: Thing, on: boolean) => Promise<Outcome<unknown>>
  withToggled: (thing: Thing, on: boolean) => Thing
  /** Confirms the change to the user. */
  onToggled?: (on: boolean) => void
}

/**
 * Toggles something through an endpoint that switches it in both directions. Prevents a repeated request from undoing
 * the user's choice (see `sendAndVerify`).
 */
export function useToggle<Thing>(thing: Resource<Thing>, { isOn, send, withToggled, onToggled }: Turn<Thing>) {
  let isKnown = true
  return oneAtATime(async () => {
    const { data } = thing
    if (data === undefined) return
    const wanted = !isOn(data)
    const isApplied = () => thing.data !== undefined && isOn(thing.data) === wanted
    async function checkApplied() {
      isKnown = await thing.load()
      return isKnown ? isApplied() : undefined
    }
    if (!(await sendAndVerify(() => send(data, wanted), checkApplied, isKnown))) return
    if (thing.data !== undefined && !isApplied()) thing.data = withToggled(thing.data, wanted)
    onToggled?.(wanted)
  })
}
