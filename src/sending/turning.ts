import type { Answered } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { fulfil } from './fulfil'

interface Turn<Thing> {
  isOn: (thing: Thing) => boolean
  send: (thing: Thing, on: boolean) => Promise<Outcome<unknown>>
  /** The thing as it is after that. */
  turned: (thing: Thing, on: boolean) => Thing
  /** Tells the user that it has been done. */
  done?: (on: boolean) => void
}

/** For what one and the same request turns on and off. A second one might undo the wish of the user: see `fulfil`. */
export function useTurning<Thing>(thing: Answered<Thing>, { isOn, send, turned, done }: Turn<Thing>) {
  let isKnown = true
  return oneAtATime(async () => {
    const { data } = thing
    if (data === undefined) return
    const wish = !isOn(data)
    const isSo = () => thing.data !== undefined && isOn(thing.data) === wish
    async function ask() {
      isKnown = await thing.load()
      return isKnown ? isSo() : undefined
    }
    if (!(await fulfil(() => send(data, wish), ask, isKnown))) return
    if (thing.data !== undefined && !isSo()) thing.data = turned(thing.data, wish)
    done?.(wish)
  })
}
