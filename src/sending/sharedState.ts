import type { Outcome } from '@/kit/http'
import type { Flag } from '@/types/account'
import { sendAndVerify } from './sendAndVerify'

let changes = 0
/**
 * Returns the number of changes so far. Taken before a request is sent, it shows later whether the response is stale
 * (`keepNewest`).
 */
export const changeClock = () => changes

export const other = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/**
 * Shared state of things of one kind, such as the likes of moments. Kept once per id, so that every list shows the same
 * state. `read` extracts it from a server response and must return a `reactive` object: otherwise the screen isn't
 * updated. The state changes when the server has accepted a change, and never by a response that is older than the last
 * change. If a change isn't confirmed, `ask` loads the thing again, because only the server knows its actual state.
 */
export function createSharedState<Thing extends { id: number }, State extends object>(
  read: (thing: Thing) => State,
  ask: (thing: Thing) => Promise<Outcome<Thing>>,
) {
  const kept = new Map<number, { state: State; changed: number; underWay: number; isUnsure: boolean }>()
  /** Changes in flight. Prevents duplicate requests when users tap again on a slow connection. */
  const locks = new Set<string>()

  function entryOf(thing: Thing) {
    const known = kept.get(thing.id)
    if (known) return known
    const entry = { state: read(thing), changed: changes, underWay: 0, isUnsure: false }
    kept.set(thing.id, entry)
    return entry
  }

  /** Applies a server response, unless the state has changed since the request was sent or a change is in flight. */
  function keepNewest(thing: Thing, asked: number) {
    const entry = entryOf(thing)
    if (entry.underWay > 0 || entry.changed > asked) return
    Object.assign(entry.state, read(thing))
    entry.isUnsure = false
  }

  /** Loads the state again. Resolves to true if it is up to date, also if the thing no longer exists. */
  async function learn(thing: Thing): Promise<boolean> {
    const entry = entryOf(thing)
    const asked = (entry.changed = ++changes)
    entry.isUnsure = true
    const answer = await ask(thing)
    if (!answer.ok) return answer.why === 'refused'
    if (answer.data) keepNewest(answer.data, asked)
    return !answer.data || !entry.isUnsure
  }

  /**
   * Sends a change and applies it when the server has accepted it. `isSo` returns whether a state already includes the
   * change.
   */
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
    const isDone = await sendAndVerify(
      deliver,
      async () => ((await learn(thing)) ? isSo(entry.state) : undefined),
      !entry.isUnsure,
    )
    locks.delete(lock)
    return isDone
  }

  /** Toggles a flag through an endpoint that switches it in both directions. */
  function turn(
    thing: Thing,
    flag: keyof State & string,
    send: () => Promise<Outcome<unknown>>,
    apply: (state: State) => void,
  ) {
    const shown = stateOf(thing)[flag]
    return change(thing, flag, send, apply, (state) => state[flag] !== shown)
  }

  /** Applies a change that the server has accepted as part of another request. */
  function follow(id: number, apply: (state: State) => void) {
    const entry = kept.get(id)
    if (!entry) return
    apply(entry.state)
    entry.changed = ++changes
  }

  const stateOf = (thing: Thing): State => entryOf(thing).state

  return { stateOf, keepNewest, change, turn, follow }
}
