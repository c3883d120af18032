import { runRequest, type Outcome } from './http'

type Requests<Parts> = { [Name in keyof Parts]: () => Promise<Outcome<Parts[Name]>> }

/**
 * Turns the refusal of a secondary request into a missing response, so that the page offers to retry. For `refused`, a
 * page reports that its subject, e.g. the order, no longer exists.
 */
export const asRetryable = <Data>(outcome: Outcome<Data>): Outcome<Data> =>
  outcome.ok || outcome.reason !== 'refused' ? outcome : { ok: false, reason: 'no-response' }

/**
 * Combines several requests into one that succeeds when all of them have returned data. A retry sends only those that
 * have failed. The result is `refused` only if one of the `mainRequests` was refused.
 */
export function combineRequests<Parts extends object>(
  requests: Requests<Parts>,
  ...mainRequests: (keyof Parts)[]
): () => Promise<Outcome<Parts>> {
  const loadedParts: Partial<Parts> = {}
  const partNames = Object.keys(requests) as (keyof Parts)[]

  async function loadPart<Name extends keyof Parts>(name: Name): Promise<Outcome<Parts>> {
    const outcome = await runRequest(requests[name])
    if (!outcome.ok) return mainRequests.includes(name) ? outcome : asRetryable(outcome)
    loadedParts[name] = outcome.data
    return { ok: true, data: undefined }
  }
  const isMissing = (name: keyof Parts) => loadedParts[name] === undefined

  return async () => {
    const outcomes = await Promise.all(partNames.filter(isMissing).map(loadPart))
    const failure = outcomes.find((it) => !it.ok)
    return failure ?? { ok: true, data: partNames.some(isMissing) ? undefined : (loadedParts as Parts) }
  }
}
