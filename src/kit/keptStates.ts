import type { Outcome } from '@/kit/http'
import type { Flag } from '@/types/account'
import { msg } from './notices'

let changes = 0
/** Taken before a request goes out, it tells later whether the answer is still news. */
export const changeClock = () => changes

export const other = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/**
 * What people do with the things of one kind, kept once by the thing's id: wherever it stands, it shows the same. `read`
 * takes it, reactive, out of what the server has answered. It changes when the server has accepted, and never by an answer
 * that is older than the last change. `ask` reads a thing anew when a change has failed: only the server knows then what holds.
 */
export function keepStates<Thing extends { id: number }, State extends object>(
  read: (thing: Thing) => State,
  ask?: (thing: Thing) => Promise<Outcome<Thing>>,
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

  async function learn(thing: Thing): Promise<Outcome<Thing> | undefined> {
    const entry = entryOf(thing)
    const asked = (entry.changed = ++changes)
    entry.isUnsure = true
    const answer = await ask?.(thing)
    if (answer?.ok && answer.data) keepNewest(answer.data, asked)
    return answer
  }

  /** Sends a change and applies it when the server has accepted. */
  async function change<Answer>(
    thing: Thing,
    what: string,
    send: () => Promise<Outcome<Answer>>,
    apply: (state: State, answer?: Answer) => void,
  ): Promise<boolean> {
    const lock = `${what} ${thing.id}`
    if (locks.has(lock)) return false
    locks.add(lock)
    const entry = entryOf(thing)
    entry.underWay++
    const answer = await send()
    entry.underWay--
    locks.delete(lock)
    if (answer.ok) {
      apply(entry.state, answer.data)
      entry.changed = ++changes
    } else if (ask && answer.why !== 'signed-out') void learn(thing)
    return answer.ok
  }

  /**
   * Turns a flag by a request that turns it either way. When the last one has got no answer, the wish may have been fulfilled
   * already, and the same request would undo it.
   */
  async function turn(
    thing: Thing,
    flag: keyof State & string,
    send: () => Promise<Outcome<unknown>>,
    apply: (state: State) => void,
  ) {
    const { state, isUnsure } = entryOf(thing)
    const shown = state[flag]
    const answer = isUnsure ? await learn(thing) : undefined
    if (answer && !answer.ok) {
      if (answer.why === 'no-answer') msg('网络异常，请稍后重试')
    } else if (state[flag] === shown) await change(thing, flag, send, apply)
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
