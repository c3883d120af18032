import type { Outcome } from '@/kit/http'
import type { Flag } from '@/types/account'
import { sendAndVerify } from './sendAndVerify'

/** Number of changes and reloads of all shared states. */
let changeCount = 0

/**
 * Call this before requesting a state, and pass the result to `updateIfNewer` with the response. If the state has
 * changed in between, the response is stale and gets ignored.
 */
export const getChangeCount = () => changeCount

export const toggledFlag = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/**
 * Shared state of things of one kind, such as the likes of moments. Kept once per id, so that every list shows the same
 * state. `toState` extracts it from a server response and must return a `reactive` object: otherwise the screen isn't
 * updated. A change is applied when the server has accepted it; after a refusal or a dropped response, `loadThing`
 * loads the actual state. Responses that are older than the last change are ignored.
 */
export function createSharedState<Thing extends { id: number }, State extends object>(
  toState: (thing: Thing) => State,
  loadThing: (thing: Thing) => Promise<Outcome<Thing>>,
) {
  interface Entry {
    state: State
    /** Value of `changeCount` at the last change or reload of this entry. */
    lastChange: number
    pendingChangeCount: number
    /** Whether the server hasn't confirmed a change, and the actual state hasn't been loaded since. */
    isStale: boolean
  }
  const entries = new Map<number, Entry>()
  /** Prevents duplicate requests when users tap again on a slow connection. */
  const changesInFlight = new Set<string>()

  function getEntry(thing: Thing): Entry {
    const existing = entries.get(thing.id)
    if (existing) return existing
    const entry = { state: toState(thing), lastChange: changeCount, pendingChangeCount: 0, isStale: false }
    entries.set(thing.id, entry)
    return entry
  }

  /**
   * Applies a server response, unless the state has changed since the request was sent or a change is in flight.
   * `countAtRequest` is the `getChangeCount` from before the request.
   */
  function updateIfNewer(thing: Thing, countAtRequest: number) {
    const entry = getEntry(thing)
    if (entry.pendingChangeCount > 0 || entry.lastChange > countAtRequest) return
    Object.assign(entry.state, toState(thing))
    entry.isStale = false
  }

  /** Loads the state again. Resolves to true if it is then up to date, or if the thing no longer exists. */
  async function reload(thing: Thing): Promise<boolean> {
    const entry = getEntry(thing)
    const countAtRequest = (entry.lastChange = ++changeCount)
    entry.isStale = true
    const response = await loadThing(thing)
    if (!response.ok) return response.reason === 'refused'
    if (response.data) updateIfNewer(response.data, countAtRequest)
    return !response.data || !entry.isStale
  }

  /**
   * Sends a change and applies it when the server has accepted it. Resolves to true if it is in effect. `kind` tells
   * apart the changes of the same thing that may be in flight together. `isApplied` returns whether a state already
   * includes the change.
   */
  async function sendChange<Data>(
    thing: Thing,
    kind: string,
    send: () => Promise<Outcome<Data>>,
    applyTo: (state: State, data?: Data) => void,
    isApplied: (state: State) => boolean = () => false,
  ): Promise<boolean> {
    const changeKey = `${kind} ${thing.id}`
    if (changesInFlight.has(changeKey)) return false
    changesInFlight.add(changeKey)
    const entry = getEntry(thing)
    async function sendAndApply() {
      entry.pendingChangeCount++
      const response = await send()
      entry.pendingChangeCount--
      if (!response.ok) return response
      applyTo(entry.state, response.data)
      entry.lastChange = ++changeCount
      return response
    }
    const isStateKnown = !entry.isStale
    const isInEffect = await sendAndVerify(
      sendAndApply,
      async () => ((await reload(thing)) ? isApplied(entry.state) : undefined),
      isStateKnown,
    )
    changesInFlight.delete(changeKey)
    return isInEffect
  }

  /** Toggles a flag through an endpoint that turns it on and off with the same request. */
  function toggle(
    thing: Thing,
    flag: keyof State & string,
    send: () => Promise<Outcome<unknown>>,
    apply: (state: State) => void,
  ) {
    const previousValue = stateOf(thing)[flag]
    return sendChange(thing, flag, send, apply, (state) => state[flag] !== previousValue)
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
