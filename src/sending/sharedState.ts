import type { Outcome } from '@/kit/http'
import type { Flag } from '@/types/account'
import { sendAndVerify } from './sendAndVerify'

let changeCount = 0
/**
 * Returns the number of changes so far. Taken before a request is sent, it shows later whether the response is stale
 * (`updateIfNewer`).
 */
export const getChangeCount = () => changeCount

export const toggledFlag = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/**
 * Shared state of things of one kind, such as the likes of moments. Kept once per id, so that every list shows the same
 * state. `read` extracts it from a server response and must return a `reactive` object: otherwise the screen isn't
 * updated. The state changes when the server has accepted a change, and never by a response that is older than the last
 * change. If a change isn't confirmed, `load` loads the thing again, because only the server knows its actual state.
 */
export function createSharedState<Thing extends { id: number }, State extends object>(
  read: (thing: Thing) => State,
  load: (thing: Thing) => Promise<Outcome<Thing>>,
) {
  const entries = new Map<number, { state: State; lastChange: number; pendingChanges: number; isOutdated: boolean }>()
  /** Changes in flight. Prevents duplicate requests when users tap again on a slow connection. */
  const locks = new Set<string>()

  function getEntry(thing: Thing) {
    const existing = entries.get(thing.id)
    if (existing) return existing
    const entry = { state: read(thing), lastChange: changeCount, pendingChanges: 0, isOutdated: false }
    entries.set(thing.id, entry)
    return entry
  }

  /** Applies a server response, unless the state has changed since the request was sent or a change is in flight. */
  function updateIfNewer(thing: Thing, countAtRequest: number) {
    const entry = getEntry(thing)
    if (entry.pendingChanges > 0 || entry.lastChange > countAtRequest) return
    Object.assign(entry.state, read(thing))
    entry.isOutdated = false
  }

  /** Loads the state again. Resolves to true if it is up to date, also if the thing no longer exists. */
  async function reload(thing: Thing): Promise<boolean> {
    const entry = getEntry(thing)
    const countAtRequest = (entry.lastChange = ++changeCount)
    entry.isOutdated = true
    const answer = await load(thing)
    if (!answer.ok) return answer.reason === 'refused'
    if (answer.data) updateIfNewer(answer.data, countAtRequest)
    return !answer.data || !entry.isOutdated
  }

  /**
   * Sends a change and applies it when the server has accepted it. `isApplied` returns whether a state already includes the
   * change.
   */
  async function sendChange<Data>(
    thing: Thing,
    kind: string,
    send: () => Promise<Outcome<Data>>,
    apply: (state: State, answer?: Data) => void,
    isApplied: (state: State) => boolean = () => false,
  ): Promise<boolean> {
    const lock = `${kind} ${thing.id}`
    if (locks.has(lock)) return false
    locks.add(lock)
    const entry = getEntry(thing)
    async function deliver() {
      entry.pendingChanges++
      const answer = await send()
      entry.pendingChanges--
      if (!answer.ok) return answer
      apply(entry.state, answer.data)
      entry.lastChange = ++changeCount
      return answer
    }
    const isDone = await sendAndVerify(
      deliver,
      async () => ((await reload(thing)) ? isApplied(entry.state) : undefined),
      !entry.isOutdated,
    )
    locks.delete(lock)
    return isDone
  }

  /** Toggles a flag through an endpoint that switches it in both directions. */
  function toggle(
    thing: Thing,
    flag: keyof State & string,
    send: () => Promise<Outcome<unknown>>,
    apply: (state: State) => void,
  ) {
    const previous = stateOf(thing)[flag]
    return sendChange(thing, flag, send, apply, (state) => state[flag] !== previous)
  }

  /** Applies a change that the server has accepted as part of another request. */
  function applyConfirmed(id: number, apply: (state: State) => void) {
    const entry = entries.get(id)
    if (!entry) return
    apply(entry.state)
    entry.lastChange = ++changeCount
  }

  const stateOf = (thing: Thing): State => getEntry(thing).state

  return { stateOf, updateIfNewer, sendChange, toggle, applyConfirmed }
}
