/** All requests to the server go through this module: access token, headers, response envelope and expired sign-ins. */
import type { Endpoint, UntypedFields } from '@/types/endpoint'
import { access_token, equipment_save } from '@/types/endpoints'
import { NETWORK_ERROR, loadIng, msg } from './toasts'
import { restartIfUserChanged } from './owner'
import { whenVisible } from './whenVisible'
import { env } from './settings'
import { signedInUserId, isLogins, redirectIndex } from './signIn'
import { getStorage, removeStorage, setStorage } from './storage'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

/**
 * Result of a request. `no-response` means that the outcome is unknown: the server may have carried out the request.
 * Messages from the server have already been shown, so the caller only decides how its page continues. `data` may be
 * undefined for every endpoint, because the server omits empty values.
 */
export type Outcome<Data> =
  | { ok: true; data: Data | undefined }
  | {
      ok: false
      reason: 'refused' | 'signed-out' | 'no-response'
      /** The user has already seen a message about the failure. */
      isMessageShown?: boolean
    }
export type Failure = Extract<Outcome<never>, { ok: false }>

interface Envelope {
  code: number
  msg?: string
  data?: unknown
}

const TIMEOUT_MS = 60_000
const FORM_TYPE = 'application/x-www-form-urlencoded'
const JSON_TYPE = 'application/json;charset=UTF-8'

/** Headers shared by all requests. `call` sets the variable ones right before each request. */
export const header: Record<string, string> = { 'content-type': FORM_TYPE, appId: env.prd.appId }

const failureOf = (reason: Failure['reason']): Failure => ({ ok: false, reason })
const expectsJson = (path: string) => path.includes('/v3') || path.includes('/paper/create')

interface RawResponse {
  status: number
  /** The parsed JSON body; undefined if it isn't valid JSON. */
  body?: unknown
}

/** Sends a request without processing its response. Resolves to undefined if it fails or times out. */
async function send(path: string, init: RequestInit): Promise<RawResponse | undefined> {
  // The user has signed out, or another user has taken over the device: requests of the previous user are dropped and
  // never settle. Only the device registration is still sent, as it is for the new user.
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

/** Removes empty fields: `''`, `' '`, `'undefined'`, null and undefined. Nested values are kept as they are. */
export function cleanRequestData(fields: object = {}): UntypedFields {
  const empty = new Set<unknown>(['', 'undefined', ' ', null, undefined])
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => !empty.has(value)))
}

function encodeForm(fields: UntypedFields): string {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(fields))
    form.append(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  return form.toString()
}

async function fetchAccessToken(): Promise<string | undefined> {
  const response = await send(access_token, { headers: { ...header } })
  if (!response) return void msg('access_token 获取失败')
  const envelope = openEnvelope(response)
  if (!envelope) return undefined
  if (envelope.code !== 0) return void msg(envelope.msg)
  // A user may have signed in while this request was in flight: the anonymous token must not replace theirs.
  const storedToken = getStorage('AUTH_TOKEN')
  if (storedToken && signedInUserId()) return storedToken
  const token = String(envelope.data)
  setStorage('AUTH_TOKEN', token)
  return token
}

let pendingToken: Promise<string | undefined> | undefined

/** Returns the stored access token. If there is none, fetches an anonymous one, once for all requests that need it. */
export async function accessToken(): Promise<string | undefined> {
  return getStorage('AUTH_TOKEN') || (pendingToken ??= fetchAccessToken().finally(() => (pendingToken = undefined)))
}

/** 10020: the sign-in has expired. 10021: the endpoint requires a signed-in user. */
const requiresSignIn = ({ code }: Envelope) => code === 10020 || code === 10021
/**
 * Ends the sign-in, unless a new one has begun since the rejected request was sent. The user's other data stays on the
 * device for when they return.
 */
function signOut(usedToken: string) {
  if (signedInUserId() && getStorage('AUTH_TOKEN') !== usedToken) return
  removeStorage('userInfo')
  removeStorage('AUTH_TOKEN')
}

const messageIn = (body: unknown) => (body as { message?: string } | undefined)?.message

/**
 * Returns the envelope of a response with status 200, or undefined if it isn't valid JSON. For any other status, shows
 * the server's message and returns undefined.
 */
function openEnvelope({ status, body }: RawResponse): Envelope | undefined {
  if (status === 200) return body as Envelope | undefined
  msg(messageIn(body))
  return undefined
}

/** Names of the fields that contain flags, states, types and counts, in all responses. */
const numericFields =
  /^(is[A-Z].*|whether|state|status|mode|type|channel|count|quantity|stock|store|maxBuy|.+(State|Status|Type|Count|Quantity|Stock))$/
/** Text with leading zeros or more than nine digits may be an identifier and stays text. */
const isNumericField = (name: string, value: unknown) =>
  typeof value === 'string' && /^-?(0|[1-9]\d{0,8})$/.test(value) && numericFields.test(name)

/**
 * Normalizes a response. For an empty list, text or object the server sends null or omits the field; the app handles
 * only the latter. Numbers may arrive as text, where "0" would be truthy and "26" + 1 would give "261", so they are
 * converted.
 */
function normalized(value: unknown): unknown {
  if (value === null) return undefined
  if (Array.isArray(value)) return value.filter((it) => it !== null).map(normalized)
  if (typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, it]) =>
      it === null ? [] : [[name, isNumericField(name, it) ? Number(it) : normalized(it)]],
    ),
  )
}

/**
 * Returns the data of a successful response. Some endpoints send an object as JSON text; lists sent as text stay text.
 */
function unpack<Data>(data: unknown): Outcome<Data> {
  const isObjectText = typeof data === 'string' && data.startsWith('{')
  const parsed = isObjectText ? parseJson(data) : data
  if (isObjectText && parsed === undefined) return failureOf('no-response')
  return { ok: true, data: normalized(parsed) as Data | undefined }
}

/**
 * Runs a request and treats an exception, caused by a response that the app can't process, as a missing response: the
 * page then offers to retry.
 */
export async function runRequest<Data>(sendRequest: () => Promise<Outcome<Data>>): Promise<Outcome<Data>> {
  try {
    return await sendRequest()
  } catch (error) {
    console.error(error)
    return failureOf('no-response')
  }
}

interface CallOptions {
  /** Shows the loading indicator until the response arrives. */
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
  const token = await accessToken()
  if (!token) return failureOf('no-response')
  const hideLoading = showLoading ? loadIng() : () => {}
  header.authorityToken = token
  header['content-type'] = expectsJson(path) ? JSON_TYPE : FORM_TYPE
  header['device-info'] = ''

  const cleaned = cleanRequestData(fields)
  const query = method === 'GET' ? encodeForm(cleaned) : ''
  const response = await send(query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path, {
    method,
    headers: { ...header },
    ...(method !== 'GET' && { body: expectsJson(path) ? JSON.stringify(cleaned) : encodeForm(cleaned) }),
  })
  hideLoading()
  if (!response) return failureOf('no-response')
  const envelope = openEnvelope(response)
  // With a 5xx status the server may still have carried out the request, so its outcome is unknown.
  if (!envelope && response.status >= 500)
    return { ...failureOf('no-response'), isMessageShown: Boolean(messageIn(response.body)) }
  if (!envelope) return failureOf(response.status === 200 ? 'no-response' : 'refused')
  if (envelope.code === 0) return unpack<Data>(envelope.data)
  if (requiresSignIn(envelope)) {
    signOut(token)
    // A user has signed in since the request was sent: repeat it with their token.
    if (signedInUserId()) return call(method, path, fields, { showLoading })
    redirectIndex()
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
 * Uploads a file as the form field `file`. Phones cut the connections of apps in the background, so an upload without a
 * response is repeated once when the app is visible again. A duplicate file on the server does no harm.
 */
export async function upload<Data>(path: Endpoint<Data>, file: File): Promise<Outcome<Data>> {
  const token = await accessToken()
  if (!token) return failureOf('no-response')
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
  if (envelope.code === 0) return unpack(envelope.data)
  if (requiresSignIn(envelope)) {
    signOut(token)
    // A user has signed in since the request was sent: repeat it with their token.
    if (signedInUserId()) return upload(path, file)
    // If the sign-in has expired, the user only sees a message, so that they aren't taken away from their form. The
    // next upload or the submission of the form opens the sign-in page.
    if (!wasSignedIn) redirectIndex()
  }
  msg(envelope.msg)
  return failureOf('refused')
}
