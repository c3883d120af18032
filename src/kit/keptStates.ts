import type { Outcome } from '@/kit/http'
import type { Flag } from '@/types/account'

let changes = 0
/** Taken before a request goes out, it tells later whether the answer is still news. */
export const changeClock = () => changes

export const other = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/** Requests that can't run twice at a time: on a slow connection people tap again. */
const locks = new Set<string>()
async function once<Answer>(lock: string, send: () => Promise<Outcome<Answer>>) {
  if (locks.has(lock)) return undefined
  locks.add(lock)
  const answer = await send()
  locks.delete(lock)
  return answer.ok ? answer : undefined
}

/**
 * What people do with the things of one kind, kept once by the thing's id: wherever it stands, it shows the same. `read`
 * takes it, reactive, out of what the server has answered. It changes when the server has accepted, and never by an answer
 * that is older than the last change.
 */
export function keepStates<Thing extends { id: number }, State extends object>(read: (thing: Thing) => State) {
  const kept = new Map<number, { state: State; changed: number; underWay: number }>()

  function entryOf(thing: Thing) {
    const known = kept.get(thing.id)
    if (known) return known
    const entry = { state: read(thing), changed: changes, underWay: 0 }
    kept.set(thing.id, entry)
    return entry
  }

  /** Takes over what the server says, unless something has changed since it was asked. */
  function keepNewest(thing: Thing, asked: number) {
    const { state, changed, underWay } = entryOf(thing)
    if (underWay === 0 && changed <= asked) Object.assign(state, read(thing))
  }

  /** Sends a change and applies it when the server has accepted. */
  async function change<Answer>(
    thing: Thing,
    what: string,
    send: () => Promise<Outcome<Answer>>,
    apply: (state: State, answer?: Answer) => void,
  ): Promise<boolean> {
    const entry = entryOf(thing)
    entry.underWay++
    const answer = await once(`${what} ${thing.id}`, send)
    entry.underWay--
    if (!answer) return false
    apply(entry.state, answer.data)
    entry.changed = ++changes
    return true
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

  return { stateOf, keepNewest, change, follow }
}
