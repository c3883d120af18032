/** Sends all requests to the server. Handles the access token, headers, the response envelope and expired sessions. */
import type { Endpoint, UntypedFields } from '@/types/endpoint'
import { access_token, equipment_save } from '@/types/endpoints'
import { NETWORK_ERROR, loadIng, msg } from './toasts'
import { restartIfUserChanged } from './owner'
import { whenVisible } from './whenVisible'
import { env } from './settings'
import { signedInUserId, isLogins, redirectIndex as openSignInPage } from './signIn'
import { getStorage, removeStorage, setStorage } from './storage'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

/**
 * Result of a request. Error messages from the server have already been shown. `data` may be undefined for every
 * endpoint, because the server omits empty values.
 */
export type Outcome<Data> =
  | { ok: true; data: Data | undefined }
  | {
      ok: false
      /** `no-response`: the result is unknown, as the server may have carried out the request. */
      reason: 'refused' | 'signed-out' | 'no-response'
      /** With `no-response`: the user has already seen an error message. */
      isMessageShown?: boolean
    }
export type Failure = Extract<Outcome<never>, { ok: false }>

/** Body of every response. `code` 0 means success. */
interface Envelope {
  code: number
  msg?: string
  data?: unknown
}

const TIMEOUT_MS = 60_000
const FORM_CONTENT_TYPE = 'application/x-www-form-urlencoded'
const JSON_CONTENT_TYPE = 'application/json;charset=UTF-8'

/** Headers of the next request. `call` updates them before it sends one. */
export const header: Record<string, string> = { 'content-type': FORM_CONTENT_TYPE, appId: env.prd.appId }

const failureOf = (reason: Failure['reason']): Failure => ({ ok: false, reason })
const expectsJson = (path: string) => path.includes('/v3') || path.includes('/paper/create')

interface RawResponse {
  status: number
  /** The parsed JSON body; undefined if it isn't valid JSON. */
  body?: unknown
}

/** Sends a request and parses the response. Resolves to undefined if there is none within `TIMEOUT_MS`. */
async function send(path: string, init: RequestInit): Promise<RawResponse | undefined> {
  // After a change of user, the pages of the previous user are still running until the app restarts. Their requests are
  // not sent and never settle. Only the registration of the device is for the new user.
  if (restartIfUserChanged() && path !== equipment_save) return new Promise(() => {})
  const abortController = new AbortController()
  const timer = setTimeout(() => abortController.abort(), TIMEOUT_MS)
  try {
    // Responses contain names, bank cards and diagnoses, which must not stay in the browser's cache.
    const response = await fetch(env.prd.apiUrl + path, { ...init, cache: 'no-store', signal: abortController.signal })
    const text = await response.text()
    return { status: response.status, body: parseJson(text) }
  } catch {
    return undefined
  } finally {
    clearTimeout(timer)
  }
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Removes empty fields, but not those inside nested objects. */
export function cleanRequestData(fields: object = {}): UntypedFields {
  const emptyValues = new Set<unknown>(['', 'undefined', ' ', null, undefined])
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => !emptyValues.has(value)))
}

function encodeForm(fields: UntypedFields): string {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(fields))
    form.append(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  return form.toString()
}

/** Fetches an anonymous access token. If that fails, shows an error message and returns undefined. */
async function fetchAccessToken(): Promise<string | undefined> {
  const response = await send(access_token, { headers: { ...header } })
  const envelope = response?.status === 200 ? (response.body as Envelope | undefined) : undefined
  if (envelope?.code !== 0 || !envelope.data)
    return void msg(envelope?.msg || readMessage(response?.body) || 'access_token 获取失败')
  // A user may have signed in while this request was in flight: the anonymous token must not replace theirs.
  const storedToken = getStorage('AUTH_TOKEN')
  if (storedToken && signedInUserId()) return storedToken
  const token = String(envelope.data)
  setStorage('AUTH_TOKEN', token)
  return token
}

let tokenRequest: Promise<string | undefined> | undefined

/**
 * Returns the stored access token. If there is none, fetches an anonymous one, once for all waiting requests. Returns
 * undefined after showing an error message if that fails.
 */
export async function getAccessToken(): Promise<string | undefined> {
  return getStorage('AUTH_TOKEN') || (tokenRequest ??= fetchAccessToken().finally(() => (tokenRequest = undefined)))
}

/** 10020: the session has expired. 10021: the endpoint requires a signed-in user. */
const requiresSignIn = ({ code }: Envelope) => code === 10020 || code === 10021
/**
 * Ends the session of a rejected request, unless the user has signed in again meanwhile. Their other data stays on the
 * device for their next sign-in.
 */
function endSession(rejectedToken: string) {
  if (signedInUserId() && getStorage('AUTH_TOKEN') !== rejectedToken) return
  removeStorage('userInfo')
  removeStorage('AUTH_TOKEN')
}

const readMessage = (body: unknown) => (body as { message?: string } | undefined)?.message

/**
 * Returns the envelope of a response, or undefined if its body isn't valid JSON. If the status isn't 200, shows the
 * server's message and returns undefined.
 */
function readEnvelopeOrShowError({ status, body }: RawResponse): Envelope | undefined {
  if (status === 200) return body as Envelope | undefined
  msg(readMessage(body))
  return undefined
}

/** Names of response fields that contain flags, states, types and counts. The server may send these as text. */
const NUMERIC_FIELD_NAME =
  /^(is[A-Z].*|whether|state|status|mode|type|channel|count|quantity|stock|store|maxBuy|.+(State|Status|Type|Count|Quantity|Stock))$/
/** Whether a field contains a number as text. Text with leading zeros or more than nine digits may be an identifier. */
const isNumberAsText = (name: string, value: unknown) =>
  typeof value === 'string' && /^-?(0|[1-9]\d{0,8})$/.test(value) && NUMERIC_FIELD_NAME.test(name)

/** Removes null values, which the app treats like missing fields, and converts numbers sent as text. */
function normalize(value: unknown): unknown {
  if (value === null) return undefined
  if (Array.isArray(value)) return value.filter((it) => it !== null).map(normalize)
  if (typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, it]) =>
      it === null ? [] : [[name, isNumberAsText(name, it) ? Number(it) : normalize(it)]],
    ),
  )
}

/** Converts the data of a successful response. Some endpoints send an object as JSON text, which is parsed here. */
function toOutcome<Data>(data: unknown): Outcome<Data> {
  const isObjectText = typeof data === 'string' && data.startsWith('{')
  const parsed = isObjectText ? parseJson(data) : data
  if (isObjectText && parsed === undefined) return failureOf('no-response')
  return { ok: true, data: normalize(parsed) as Data | undefined }
}

/** Runs a request. If the app can't process the response, treats it as missing, so that the page offers to retry. */
export async function runRequest<Data>(sendRequest: () => Promise<Outcome<Data>>): Promise<Outcome<Data>> {
  try {
    return await sendRequest()
  } catch (error) {
    console.error(error)
    return failureOf('no-response')
  }
}

interface CallOptions {
  showLoading?: boolean
}

/** Sends a request. Never rejects, so that a failure leaves no button locked and no list loading. */
export async function call<Data, RequestFields extends object = UntypedFields>(
  method: Method,
  path: Endpoint<Data, RequestFields>,
  fields?: NoInfer<RequestFields>,
  { showLoading = false }: CallOptions = {},
): Promise<Outcome<Data>> {
  if (!path) return failureOf('refused')
  const token = await getAccessToken()
  if (!token) return { ...failureOf('no-response'), isMessageShown: true }
  const hideLoading = showLoading ? loadIng() : () => {}
  header.authorityToken = token
  header['content-type'] = expectsJson(path) ? JSON_CONTENT_TYPE : FORM_CONTENT_TYPE
  header['device-info'] = '' // Expected by the server, even without a value.

  const sentFields = cleanRequestData(fields)
  const init: RequestInit = { method, headers: { ...header } }
  let url: string = path
  if (method !== 'GET') init.body = expectsJson(path) ? JSON.stringify(sentFields) : encodeForm(sentFields)
  else if (Object.keys(sentFields).length > 0) url += (path.includes('?') ? '&' : '?') + encodeForm(sentFields)
  const response = await send(url, init)
  hideLoading()
  if (!response) return failureOf('no-response')
  const envelope = readEnvelopeOrShowError(response)
  // With a 5xx status the server may still have carried out the request, so its outcome is unknown.
  if (!envelope && response.status >= 500)
    return { ...failureOf('no-response'), isMessageShown: Boolean(readMessage(response.body)) }
  // With status 200, the body isn't valid JSON, and the request may have succeeded. Other statuses below 500 are
  // refusals.
  if (!envelope) return failureOf(response.status === 200 ? 'no-response' : 'refused')
  if (envelope.code === 0) return toOutcome<Data>(envelope.data)
  if (requiresSignIn(envelope)) {
    endSession(token)
    // A user has signed in since the request was sent: repeat it with their token.
    if (signedInUserId()) return call(method, path, fields, { showLoading })
    openSignInPage()
    return failureOf('signed-out')
  }
  msg(envelope.msg)
  return failureOf('refused')
}

/** Like `call`, but shows the loading indicator by default, and an error message if there is no response. */
export async function callOrNotify<Data, RequestFields extends object = UntypedFields>(
  method: Method,
  path: Endpoint<Data, RequestFields>,
  fields?: NoInfer<RequestFields>,
  { showLoading = true }: CallOptions = {},
): Promise<Outcome<Data>> {
  const outcome = await call(method, path, fields, { showLoading })
  if (!outcome.ok && outcome.reason === 'no-response' && !outcome.isMessageShown) msg(NETWORK_ERROR)
  return outcome
}

/**
 * Uploads a file. After a missing response or a server error, repeats the upload once when the app is visible, as
 * phones cut the connections of apps in the background. A duplicate file on the server does no harm.
 */
export async function upload<Data>(path: Endpoint<Data>, file: File): Promise<Outcome<Data>> {
  const token = await getAccessToken()
  if (!token) return { ...failureOf('no-response'), isMessageShown: true }
  const wasSignedIn = isLogins()
  const body = new FormData()
  body.append('file', file, file.name)
  const sendFile = () => send(path, { method: 'POST', headers: { appId: header.appId!, authorityToken: token }, body })
  let response = await sendFile()
  if (!response || response.status >= 500) {
    await whenVisible()
    response = await sendFile()
  }
  if (!response) return failureOf('no-response')
  if (response.status !== 200) {
    msg('文件上传失败')
    return failureOf('refused')
  }
  const envelope = response.body as Envelope | undefined
  if (!envelope) return failureOf('no-response')
  if (envelope.code === 0) return toOutcome(envelope.data)
  if (requiresSignIn(envelope)) {
    endSession(token)
    // A user has signed in since the request was sent: repeat it with their token.
    if (signedInUserId()) return upload(path, file)
    // If the session has expired, the user sees only the error message and stays on their form. The next request opens
    // the sign-in page.
    if (!wasSignedIn) openSignInPage()
  }
  msg(envelope.msg)
  return failureOf('refused')
}
