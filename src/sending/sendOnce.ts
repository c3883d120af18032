import { showConfirm } from '@/kit/dialogs'
import { call, type Failure, type Outcome } from '@/kit/http'
import { sendAndRefresh } from '@/kit/lifecycle'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { openPage, type Link } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'

type ResultLink = Link & { label: string }
/** Shows a message on top of the active page, with a button that opens the linked page. */
export async function informWithLink(content: string, { label, to, query }: ResultLink) {
  if (await showConfirm({ content, cancelText: '知道了', confirmText: label })) openPage(to, query)
}

/** Message for the case that the response is lost, and the server may or may not have processed the request. */
interface UnknownResultNotice {
  /** Identifies what is submitted, so that two pages can't send it at the same time. */
  key: string
  message: string
  /** Where the user can check whether the request was processed. */
  resultLink: ResultLink
}

/** Requests sent by `sendExclusively` and still in flight, by key. */
export const requestsInFlight = new Map<string, Promise<unknown>>()

/**
 * Sends a request unless another one with the same key is in flight, even from another page. Then, and while the device
 * is offline, shows a message and sends nothing.
 */
export async function sendExclusively<Result>(key: string, send: () => Promise<Result>): Promise<Result | Failure> {
  const refusalMessage = requestsInFlight.has(key) ? '正在提交，请稍候' : navigator.onLine ? undefined : NETWORK_ERROR
  if (refusalMessage) {
    msg(refusalMessage)
    return { ok: false, reason: 'refused' }
  }
  const pending = sendAndRefresh(send)
  requestsInFlight.set(key, pending)
  try {
    return await pending
  } finally {
    requestsInFlight.delete(key)
  }
}

/**
 * Sends a request that must not be processed twice, such as an order. If the response is lost, informs the user,
 * whichever page they are on, and leads them to where they can check the result.
 */
export async function sendOnce<Data, RequestFields extends object>(
  path: Endpoint<Data, RequestFields>,
  fields: RequestFields,
  { key, message, resultLink }: UnknownResultNotice,
): Promise<Outcome<Data>> {
  const outcome = await sendExclusively(path + key, () => call('POST', path, fields, { showLoading: true }))
  if (!outcome.ok && outcome.reason === 'no-response') void informWithLink(message, resultLink)
  return outcome
}
