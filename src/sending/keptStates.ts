import type { Outcome } from '@/kit/http'
import type { Flag } from '@/types/account'
import { fulfil } from './fulfil'

let changes = 0
/** Taken before a request goes out, it tells later whether the answer is still news. */
export const changeClock = () => changes

export const other = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/**
 * What people do with the things of one kind, kept once by the thing's id: wherever it stands, it shows the same. `read`
 * takes it, reactive, out of what the server has answered. It changes when the server has accepted, and never by an answer
 * that is older than the last change. `ask` reads a thing anew when a change has got no yes: only the server knows then what
 * holds.
 */
export function keepStates<Thing extends { id: number }, State extends object>(
  read: (thing: Thing) => State,
  ask: (thing: Thing) => Promise<Outcome<Thing>>,
) {
  const kept = new Map<number, { state: State; changed: number; underWay: number; isUnsure: boolean }>()
  /** Requests that can't run twice at a time: on a slow connection people tap again. */
  const locks = new Set<string>()

  function entryOf(thing: Thing) {
    const known = kept.get(thing.id)
    if (known) return known
    const entry = { state: read(thing), changed: changes, underWay: 0, isUnsure: false }
    kept.set(thing.id, entry)
    return entry
  }

  /** Takes over what the server says, unless something has changed since it was asked. */
  function keepNewest(thing: Thing, asked: number) {
    const entry = entryOf(thing)
    if (entry.underWay > 0 || entry.changed > asked) return
    Object.assign(entry.state, read(thing))
    entry.isUnsure = false
  }

  /** Whether the state is now what the server says; of what has gone there is nothing to know. */
  async function learn(thing: Thing): Promise<boolean> {
    const entry = entryOf(thing)
    const asked = (entry.changed = ++changes)
    entry.isUnsure = true
    const answer = await ask(thing)
    if (!answer.ok) return answer.why === 'refused'
    if (answer.data) keepNewest(answer.data, asked)
    return !answer.data || !entry.isUnsure
  }

  /** Sends a change and applies it when the server has accepted. `isSo` tells from the state whether it has been made. */
  async function change<Answer>(
    thing: Thing,
    what: string,
    send: () => Promise<Outcome<Answer>>,
    apply: (state: State, answer?: Answer) => void,
    isSo: (state: State) => boolean = () => false,
  ): Promise<boolean> {
    const lock = `${what} ${thing.id}`
    if (locks.has(lock)) return false
    locks.add(lock)
    const entry = entryOf(thing)
    async function deliver() {
      entry.underWay++
      const answer = await send()
      entry.underWay--
      if (!answer.ok) return answer
      apply(entry.state, answer.data)
      entry.changed = ++changes
      return answer
    }
    const isDone = await fulfil(
      deliver,
      async () => ((await learn(thing)) ? isSo(entry.state) : undefined),
      !entry.isUnsure,
    )
    locks.delete(lock)
    return isDone
  }

  /** Turns a flag by a request that turns it either way. */
  function turn(
    thing: Thing,
    flag: keyof State & string,
    send: () => Promise<Outcome<unknown>>,
    apply: (state: State) => void,
  ) {
    const shown = stateOf(thing)[flag]
    return change(thing, flag, send, apply, (state) => state[flag] !== shown)
  }

  /** Applies what the server has accepted as part of something else. */
  function follow(id: number, apply: (state: State) => void) {
    const entry = kept.get(id)
    if (!entry) return
    apply(entry.state)
    entry.changed = ++changes
  }

  /** Reactive: what the screen shows and a tap changes. */
  const stateOf = (thing: Thing): State => entryOf(thing).state

  return { stateOf, keepNewest, change, turn, follow }
}
