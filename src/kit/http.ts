/** All requests to the server go through this module: access token, headers, response envelope and expired sign-ins. */
import type { Endpoint, Fields } from '@/types/endpoint'
import { access_token, equipment_save } from '@/types/endpoints'
import { NETWORK_ERROR, loadIng, msg } from './notices'
import { checkOwner } from './owner'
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
export type Outcome<Answer> =
  | { ok: true; data: Answer | undefined }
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

const TIMEOUT = 60_000
const FORM = 'application/x-www-form-urlencoded'
const JSON_BODY = 'application/json;charset=UTF-8'

/** Headers shared by all requests. `call` sets the variable ones right before each request. */
export const header: Record<string, string> = { 'content-type': FORM, appId: env.prd.appId }

const failed = (reason: Failure['reason']): Failure => ({ ok: false, reason })
const isJson = (path: string) => path.includes('/v3') || path.includes('/paper/create')

interface RawResponse {
  status: number
  /** The parsed JSON body; undefined if it isn't valid JSON. */
  body?: unknown
}

/** Resolves to undefined if the request failed or timed out. */
async function send(path: string, init: RequestInit): Promise<RawResponse | undefined> {
  // The user has signed out, or another user has taken over the device: requests of the previous user are dropped and
  // never settle. Only the device registration is still sent, as it is for the new user.
  if (!checkOwner() && path !== equipment_save) return new Promise(() => {})
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(), TIMEOUT)
  try {
    // Responses contain names, bank cards and diagnoses, which must not stay in the browser's cache.
    const response = await fetch(env.prd.apiUrl + path, { ...init, cache: 'no-store', signal: stop.signal })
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
export function cleanRequestData(fields: object = {}): Fields {
  const empty = new Set<unknown>(['', 'undefined', ' ', null, undefined])
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => !empty.has(value)))
}

function encodeForm(fields: Fields): string {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(fields))
    form.append(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  return form.toString()
}

async function fetchAccessToken(): Promise<string | undefined> {
  const answer = await send(access_token, { headers: { ...header } })
  if (!answer) return void msg('access_token 获取失败')
  const envelope = openEnvelope(answer)
  if (!envelope) return undefined
  if (envelope.code !== 0) return void msg(envelope.msg)
  // A user may have signed in while this request was in flight: the anonymous token must not replace theirs.
  const stored = getStorage('AUTH_TOKEN')
  if (stored && signedInUserId()) return stored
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
const needsUser = ({ code }: Envelope) => code === 10020 || code === 10021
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

/** Returns the envelope of a response with status 200. For any other status it shows the server's message. */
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

/** `data` may be an object encoded as JSON text. Lists encoded as text stay text. */
function unpack<Answer>(data: unknown): Outcome<Answer> {
  const isRecord = typeof data === 'string' && data.startsWith('{')
  const parsed = isRecord ? parseJson(data) : data
  if (isRecord && parsed === undefined) return failed('no-response')
  return { ok: true, data: normalized(parsed) as Answer | undefined }
}

/**
 * Runs a request and treats an exception, caused by a response that the app can't process, as a missing response: the
 * page then offers to retry.
 */
export async function runRequest<Answer>(ask: () => Promise<Outcome<Answer>>): Promise<Outcome<Answer>> {
  try {
    return await ask()
  } catch (error) {
    console.error(error)
    return failed('no-response')
  }
}

/**
 * Sends a request. Failures resolve instead of rejecting, so that no button stays locked and no list keeps loading
 * after one.
 */
export async function call<Answer, Sent extends object = Fields>(
  method: Method,
  path: Endpoint<Answer, Sent>,
  fields?: NoInfer<Sent>,
  showLoading = false,
): Promise<Outcome<Answer>> {
  if (!path) return failed('refused')
  const token = await accessToken()
  if (!token) return failed('no-response')
  const hide = showLoading ? loadIng() : () => {}
  header.authorityToken = token
  header['content-type'] = isJson(path) ? JSON_BODY : FORM
  header['device-info'] = ''

  const cleaned = cleanRequestData(fields)
  const query = method === 'GET' ? encodeForm(cleaned) : ''
  const answer = await send(query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path, {
    method,
    headers: { ...header },
    ...(method !== 'GET' && { body: isJson(path) ? JSON.stringify(cleaned) : encodeForm(cleaned) }),
  })
  hide()
  if (!answer) return failed('no-response')
  const envelope = openEnvelope(answer)
  // With a 5xx status the server may still have carried out the request, so its outcome is unknown.
  if (!envelope && answer.status >= 500)
    return { ...failed('no-response'), isMessageShown: Boolean(messageIn(answer.body)) }
  if (!envelope) return failed(answer.status === 200 ? 'no-response' : 'refused')
  if (envelope.code === 0) return unpack<Answer>(envelope.data)
  if (needsUser(envelope)) {
    signOut(token)
    // A user has signed in since the request was sent: repeat it with their token.
    if (signedInUserId()) return call(method, path, fields, showLoading)
    redirectIndex()
    return failed('signed-out')
  }
  msg(envelope.msg)
  return failed('refused')
}

/** Like `call`, for requests that the user is waiting for: also shows a message if the connection fails. */
export async function callOrNotify<Answer, Sent extends object = Fields>(
  method: Method,
  path: Endpoint<Answer, Sent>,
  fields?: NoInfer<Sent>,
  showLoading = true,
): Promise<Outcome<Answer>> {
  const answer = await call(method, path, fields, showLoading)
  if (!answer.ok && answer.reason === 'no-response' && !answer.isMessageShown) msg(NETWORK_ERROR)
  return answer
}

/**
 * Uploads a file as the form field `file`. Phones cut the connection of an app in the background, so a failed upload is
 * repeated once when the app is visible again. A duplicate file does no harm.
 */
export async function upload<Answer>(path: Endpoint<Answer>, file: File): Promise<Outcome<Answer>> {
  const token = await accessToken()
  if (!token) return failed('no-response')
  const wasSignedIn = isLogins()
  const body = new FormData()
  body.append('file', file, file.name)
  const deliver = () => send(path, { method: 'POST', headers: { appId: header.appId!, authorityToken: token }, body })
  let answer = await deliver()
  if (!answer || answer.status >= 500) {
    await whenVisible()
    answer = await deliver()
  }
  if (!answer) return failed('no-response')
  if (answer.status !== 200) {
    msg('文件上传失败')
    return failed('refused')
  }
  const envelope = answer.body as Envelope | undefined
  if (!envelope) return failed('no-response')
  if (envelope.code === 0) return unpack(envelope.data)
  if (needsUser(envelope)) {
    signOut(token)
    // A user has signed in since the request was sent: repeat it with their token.
    if (signedInUserId()) return upload(path, file)
    // If the sign-in has expired, the user only sees a message, so that they aren't taken away from their form. The
    // next upload or the submission of the form opens the sign-in page.
    if (!wasSignedIn) redirectIndex()
  }
  msg(envelope.msg)
  return failed('refused')
}
