import { showConfirm } from '@/kit/dialogs'
import { call, type Failure, type Outcome } from '@/kit/http'
import { sendAndRefresh } from '@/kit/lifecycle'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import { openPage, type Link } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'

type ResultLink = Link & { label: string }
/** Shows a message on top of whichever page is active, with a button that leads to more information. */
export async function informWithLink(content: string, { label, to, query }: ResultLink) {
  if (await showConfirm({ content, cancelText: '知道了', confirmText: label })) openPage(to, query)
}

/** What to show if it isn't known whether the server has processed the request. */
interface UnknownResult {
  /** Identifies the matter, whichever page sends it. */
  key: string
  text: string
  /** Where the user can check whether the request was processed. */
  resultLink: ResultLink
}

/** Requests in flight, by their matter. */
export const requestsInFlight = new Map<string, Promise<unknown>>()

/** Prevents the same matter from being sent twice at a time, also by different pages. */
export async function sendExclusively<Result>(
  requestKey: string,
  send: () => Promise<Result>,
): Promise<Result | Failure> {
  const obstacleMessage = requestsInFlight.has(requestKey)
    ? '正在提交，请稍候'
    : navigator.onLine
      ? undefined
      : NETWORK_ERROR
  if (obstacleMessage) {
    msg(obstacleMessage)
    return { ok: false, reason: 'refused' }
  }
  const pending = sendAndRefresh(send)
  requestsInFlight.set(requestKey, pending)
  try {
    return await pending
  } finally {
    requestsInFlight.delete(requestKey)
  }
}

/**
 * Sends a request that must not be processed twice, such as an order. If the response is lost, informs the user,
 * whichever page they are on, and leads them to where they can check the result.
 */
export async function sendOnce<Data, RequestFields extends object>(
  path: Endpoint<Data, RequestFields>,
  fields: RequestFields,
  { key, text, resultLink }: UnknownResult,
): Promise<Outcome<Data>> {
  const answer = await sendExclusively(path + key, () => call('POST', path, fields, true))
  if (!answer.ok && answer.reason === 'no-response') void informWithLink(text, resultLink)
  return answer
}
