import type { Answered } from './answer'
import { msg } from './notices'
import { oneAtATime } from './oneAtATime'

/**
 * For what one and the same request turns on and off. When it gets no answer, a second one might undo the wish of the user:
 * so it goes out only after the server has said how things stand, and only if the wish isn't fulfilled already.
 */
export function useTurning<Thing>(
  thing: Answered<Thing>,
  isOn: (thing: Thing) => boolean,
  /** Whether the server has accepted. */
  turn: (thing: Thing, on: boolean) => Promise<boolean>,
) {
  let isKnown = true
  return oneAtATime(async () => {
    if (!thing.data) return
    const wish = !isOn(thing.data)
    if (!isKnown) isKnown = await thing.load()
    if (!isKnown) return void msg('网络异常，请稍后重试')
    if (!thing.data || isOn(thing.data) === wish || (await turn(thing.data, wish))) return
    isKnown = await thing.load()
  })
}
