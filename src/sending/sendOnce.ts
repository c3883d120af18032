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

interface SendOnceOptions {
  /** Identifies what is submitted, so that two pages can't send it at the same time. */
  key: string
  /** Shown if the response is lost. */
  message: string
  /** Where the user can check whether the request was processed. */
  resultLink: ResultLink
}

/** Requests sent by `sendExclusively` and still in flight, by key. */
export const requestsInFlight = new Map<string, Promise<unknown>>()

/**
 * Sends a request, unless the device is offline or a request with the same key is in flight, even from another page. In
 * these cases, shows a message and resolves to a failure.
 */
export async function sendExclusively<Result>(key: string, send: () => Promise<Result>): Promise<Result | Failure> {
  const isInFlight = requestsInFlight.has(key)
  if (isInFlight || !navigator.onLine) {
    msg(isInFlight ? '正在提交，请稍候' : NETWORK_ERROR)
    // Not `no-response`, because nothing was sent.
    return { ok: false, reason: 'refused' }
  }
  const pendingResult = sendAndRefresh(send)
  requestsInFlight.set(key, pendingResult)
  try {
    return await pendingResult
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
  { key, message, resultLink }: SendOnceOptions,
): Promise<Outcome<Data>> {
  const response = await sendExclusively(path + key, () => call('POST', path, fields, { showLoading: true }))
  if (!response.ok && response.reason === 'no-response') void informWithLink(message, resultLink)
  return response
}
