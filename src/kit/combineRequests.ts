import { runRequest, type Outcome } from './http'

type Requests<Parts> = { [Name in keyof Parts]: () => Promise<Outcome<Parts[Name]>> }

/**
 * Reports the refusal of a secondary request as a missing response, so that the page offers to retry. A plain refusal
 * would mean that the subject of the page no longer exists.
 */
export const asRetryable = <Data>(outcome: Outcome<Data>): Outcome<Data> =>
  outcome.ok || outcome.reason !== 'refused' ? outcome : { ok: false, reason: 'no-response' }

/**
 * Combines several requests into one. They are sent in parallel, and the result is available when all of them have
 * returned data. Further calls request only what is still missing, so successful responses are never reloaded. Only the
 * requests listed in `subjects` can report that the subject of the page no longer exists.
 */
export function combineRequests<Parts extends object>(
  requests: Requests<Parts>,
  ...mainRequests: (keyof Parts)[]
): () => Promise<Outcome<Parts>> {
  const loadedParts: Partial<Parts> = {}
  const names = Object.keys(requests) as (keyof Parts)[]

  async function loadPart<Name extends keyof Parts>(name: Name): Promise<Outcome<Parts>> {
    const outcome = await runRequest(requests[name])
    if (!outcome.ok) return mainRequests.includes(name) ? outcome : asRetryable(outcome)
    loadedParts[name] = outcome.data
    return { ok: true, data: undefined }
  }
  const isMissing = (name: keyof Parts) => loadedParts[name] === undefined

  return async () => {
    const outcomes = await Promise.all(names.filter(isMissing).map(loadPart))
    const failure = outcomes.find((it) => !it.ok)
    return failure ?? { ok: true, data: names.some(isMissing) ? undefined : (loadedParts as Parts) }
  }
}
