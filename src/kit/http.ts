/** The one road to the server: token, headers, answer envelope, sign-out. */
import type { Endpoint, Fields } from '@/types/endpoint'
import { access_token, equipment_save } from '@/types/endpoints'
import { BAD_LINE, loadIng, msg } from './notices'
import { isStillOurs } from './owner'
import { whenSeen } from './seen'
import { env } from './settings'
import { viewerId, isLogins, redirectIndex } from './signIn'
import { getStorage, removeStorage, setStorage } from './storage'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

/**
 * How a request ended. The user has been told what there was to tell; the caller only decides what its page does now.
 * Any answer may come without data: servers leave out what is empty.
 */
export type Outcome<Answer> =
  | { ok: true; data: Answer | undefined }
  | {
      ok: false
      why: 'refused' | 'signed-out' | 'no-answer'
      /** The user has read a message about it already. */
      told?: boolean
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

/** Shared by all requests and written in full right before each is sent. */
export const header: Record<string, string> = { 'content-type': FORM, appId: env.prd.appId }

const failed = (why: Failure['why']): Failure => ({ ok: false, why })
const isJson = (path: string) => path.includes('/v3') || path.includes('/paper/create')

interface Answered {
  status: number
  /** The body as JSON; absent when it isn't any. */
  body?: unknown
}

/** Nothing when there was no answer in time. */
async function send(path: string, init: RequestInit): Promise<Answered | undefined> {
  // Only which device this is still goes out, for the next user.
  if (!isStillOurs() && path !== equipment_save) return new Promise(() => {})
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(), TIMEOUT)
  try {
    // Answers name people, cards and illnesses: nothing of it stays in the browser's cache on the device.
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

/** Empty text, "undefined", a single blank, null and absent values don't go out; everything nested goes as it is. */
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
  // Somebody may have signed in meanwhile: their token stays.
  const stored = getStorage('AUTH_TOKEN')
  if (stored && viewerId()) return stored
  const token = String(envelope.data)
  setStorage('AUTH_TOKEN', token)
  return token
}

let fetching: Promise<string | undefined> | undefined

/** The stored access token; without one an anonymous one is fetched first, once for all requests that wait for it. */
export async function accessToken(): Promise<string | undefined> {
  return getStorage('AUTH_TOKEN') || (fetching ??= fetchAccessToken().finally(() => (fetching = undefined)))
}

/** The server has ended the sign-in, or wants one. */
const needsUser = ({ code }: Envelope) => code === 10020 || code === 10021
/** Ends the sign-in, unless somebody has signed in since the refused request went out. Whatever else is the user's waits for them. */
function signOut(usedToken: string) {
  if (viewerId() && getStorage('AUTH_TOKEN') !== usedToken) return
  removeStorage('userInfo')
  removeStorage('AUTH_TOKEN')
}

const messageIn = (body: unknown) => (body as { message?: string } | undefined)?.message

/** The envelope of an answer with status 200; of any other the user reads the message. */
function openEnvelope({ status, body }: Answered): Envelope | undefined {
  if (status === 200) return body as Envelope | undefined
  msg(messageIn(body))
  return undefined
}

/** Flags, states, kinds and counts, by the names that they have in all answers. */
const figures =
  /^(is[A-Z].*|whether|state|status|mode|type|channel|count|quantity|stock|store|maxBuy|.+(State|Status|Type|Count|Quantity|Stock))$/
/** What has leading noughts, or more digits, may be anything. */
const isFigure = (name: string, value: unknown) =>
  typeof value === 'string' && /^-?(0|[1-9]\d{0,8})$/.test(value) && figures.test(name)

/**
 * For an empty list, text or record servers write null or nothing at all: the app knows only the second. Figures may come as
 * text, where "0" counts as set, and "26" and one more make "261": the app knows only numbers.
 */
function unified(value: unknown): unknown {
  if (value === null) return undefined
  if (Array.isArray(value)) return value.filter((it) => it !== null).map(unified)
  if (typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, it]) =>
      it === null ? [] : [[name, isFigure(name, it) ? Number(it) : unified(it)]],
    ),
  )
}

/** Data may come as the text of a JSON record; lists in text stay text. */
function unpack<Answer>(data: unknown): Outcome<Answer> {
  const isRecord = typeof data === 'string' && data.startsWith('{')
  const read = isRecord ? parseJson(data) : data
  if (isRecord && read === undefined) return failed('no-answer')
  return { ok: true, data: unified(read) as Answer | undefined }
}

/** Asks, and counts an answer that the app can't read as none: the page then offers to try again. */
export async function settle<Answer>(ask: () => Promise<Outcome<Answer>>): Promise<Outcome<Answer>> {
  try {
    return await ask()
  } catch (error) {
    console.error(error)
    return failed('no-answer')
  }
}

/**
 * Sends a request and always settles. Shared code (lists, uploads, polls, submit locks) uses it,
 * so that nothing stays locked or loading after a failure.
 */
export async function call<Answer, Sent extends object = Fields>(
  method: Method,
  path: Endpoint<Answer, Sent>,
  fields?: NoInfer<Sent>,
  showLoading = false,
): Promise<Outcome<Answer>> {
  if (!path) return failed('refused')
  const token = await accessToken()
  if (!token) return failed('no-answer')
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
  if (!answer) return failed('no-answer')
  const envelope = openEnvelope(answer)
  // A server or gateway that has broken down may have done what it was asked for.
  if (!envelope && answer.status >= 500) return { ...failed('no-answer'), told: Boolean(messageIn(answer.body)) }
  if (!envelope) return failed(answer.status === 200 ? 'no-answer' : 'refused')
  if (envelope.code === 0) return unpack<Answer>(envelope.data)
  if (needsUser(envelope)) {
    signOut(token)
    // Somebody has signed in since it went out.
    if (viewerId()) return call(method, path, fields, showLoading)
    redirectIndex()
    return failed('signed-out')
  }
  msg(envelope.msg)
  return failed('refused')
}

/** The same for what the user waits for after a tap: of a lost connection they are told as well. */
export async function callAloud<Answer, Sent extends object = Fields>(
  method: Method,
  path: Endpoint<Answer, Sent>,
  fields?: NoInfer<Sent>,
  showLoading = true,
): Promise<Outcome<Answer>> {
  const answer = await call(method, path, fields, showLoading)
  if (!answer.ok && answer.why === 'no-answer' && !answer.told) msg(BAD_LINE)
  return answer
}

/**
 * Uploads one file as the part "file" and always settles. A phone cuts the line of an app that is put away, so a lost file goes
 * out once more when the user is back: one that arrives twice harms nobody.
 */
export async function upload<Answer>(path: Endpoint<Answer>, file: File): Promise<Outcome<Answer>> {
  const token = await accessToken()
  if (!token) return failed('no-answer')
  const wasSignedIn = isLogins()
  const body = new FormData()
  body.append('file', file, file.name)
  const deliver = () => send(path, { method: 'POST', headers: { appId: header.appId!, authorityToken: token }, body })
  let answer = await deliver()
  if (!answer || answer.status >= 500) {
    await whenSeen()
    answer = await deliver()
  }
  if (!answer) return failed('no-answer')
  if (answer.status !== 200) {
    msg('文件上传失败')
    return failed('refused')
  }
  const envelope = answer.body as Envelope | undefined
  if (!envelope) return failed('no-answer')
  if (envelope.code === 0) return unpack(envelope.data)
  if (needsUser(envelope)) {
    signOut(token)
    // Somebody has signed in since it went out.
    if (viewerId()) return upload(path, file)
    // Whose sign-in has ended reads so on their form. As soon as they try again, or send it, they are led to the sign-in page.
    if (!wasSignedIn) redirectIndex()
  }
  msg(envelope.msg)
  return failed('refused')
}
