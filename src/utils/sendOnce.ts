import type { Answered } from '@/kit/answer'
import { ask } from '@/kit/dialogs'
import { call, type Failure, type Method, type Outcome } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { openPage, type Link, type Page } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'

type LookUp = Link & { label: string }
/** Tells the user, on whichever page they are, and leads them to where they can see more. */
export async function tell(content: string, { label, to, query }: LookUp) {
  if (await ask({ title: '提示', content, cancelText: '知道了', confirmText: label })) openPage(to, query)
}

/** What happens when nobody knows whether the server has done it. */
interface Doubt {
  /** The same matter has the same key, from whichever page it is sent. */
  key: string
  text: string
  /** Where the user can see whether it has been done. */
  lookUp: LookUp
}

const UNKNOWN = '网络异常，暂时无法确认是否已提交，请稍后重试'

const underWay = new Set<string>()

/** While a matter is on its way it isn't sent again, from whichever page. */
async function alone<Result>(matter: string, send: () => Promise<Result>): Promise<Result | Failure> {
  const obstacle = underWay.has(matter) ? '正在提交，请稍候' : navigator.onLine ? undefined : '网络异常，请稍后重试'
  if (obstacle) {
    msg(obstacle)
    return { ok: false, why: 'refused' }
  }
  underWay.add(matter)
  try {
    return await send()
  } finally {
    underWay.delete(matter)
  }
}

/**
 * Sends what must not be done twice: an order. Without an answer the user is told, wherever they are by then,
 * and led to where they can see whether it has been done.
 */
export async function sendOnce<Answer, Sent extends object>(
  path: Endpoint<Answer, Sent>,
  fields: Sent,
  { key, text, lookUp }: Doubt,
): Promise<Outcome<Answer>> {
  const answer = await alone(path + key, () => call('POST', path, fields, true))
  if (!answer.ok && answer.why === 'no-answer') void tell(text, lookUp)
  return answer
}

/** A draft that went out without an answer. Its own `find` knows what was there before it. */
interface Lost {
  draft: string
  since: number
  find: () => Promise<unknown>
}
/** By their matters, the first one first, until the server has answered. */
const lost = new Map<string, Lost[]>()
/** Who has left a form and fills in another one just the same within this time, means the same. */
const MEANS_THE_SAME = 10 * 60_000
const isFresh = ({ since }: Lost) => Date.now() - since < MEANS_THE_SAME

/** `earlier`: what the server has is an earlier draft, and it takes no correction. The user has been told. */
export type FormOutcome<Answer> = Outcome<Answer> | { ok: false; why: 'earlier'; data: Answer }

interface Manner<Answer, Made> {
  /** The page whose form it is. Until the answer it takes no input, which would be lost with the page. */
  page?: Page
  /** The same matter has the same key, whatever the user has written about it. By itself that is the page. */
  key?: string
  /** What was there before, where only that tells what has come since: nothing goes out as long as it isn't known. */
  earlier?: Pick<Answered<unknown>, 'isKnown' | 'load'>
  /** Asks the server for what this draft has made there: false when it has not arrived, nothing when nobody knows. */
  find: () => Promise<Made | false | undefined>
  /** Sends the draft as a change of what an earlier one has made. */
  correct?: (made: Made) => Promise<Outcome<Answer>>
  method?: Method
  title?: string
}

/** What a page shows can still be scrolled, but neither tapped nor written in. */
function holdInput({ box }: Page): () => void {
  const parts = [...(box?.children ?? [])]
  if (box?.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
  for (const part of parts) part.setAttribute('inert', '')
  return () => parts.forEach((part) => part.removeAttribute('inert'))
}

const unsure = (text: string): Failure => {
  msg(text)
  return { ok: false, why: 'no-answer', told: true }
}

/**
 * Sends a form of which the server can say whether it has arrived. It is asked when an answer gets lost, and before anything
 * goes out again: so the page leaves everything as it is, and whoever reads that the line is bad just taps again. What has
 * been written anew meanwhile is never told as sent: it corrects what is there, or the user reads that the earlier one counts.
 */
export function sendForm<Answer, Fields extends object, Made = Answer>(
  path: Endpoint<Answer, Fields>,
  fields: NoInfer<Fields>,
  { page, key, earlier, find, correct, method = 'POST', title }: Manner<Answer, Made>,
): Promise<FormOutcome<Answer | Made>> {
  const matter = path + (key ?? page?.key)
  const draft = JSON.stringify(fields)
  /** The same draft from whichever page, where the matter is that of one page. */
  const same = key === undefined ? path + draft : matter

  /** What has arrived of the drafts without an answer; nothing when nobody knows. */
  async function arrived(): Promise<{ made: Made; isThis: boolean } | false | undefined> {
    const drafts = lost.get(matter) ?? lost.get(same)?.filter(isFresh) ?? []
    for (const sent of drafts) {
      const made = (await sent.find()) as Made | false | undefined
      // Of several drafts a mere yes doesn't say which one it is, and what was made may have been corrected since.
      const isSure = drafts.length === 1 || (made !== true && !correct)
      if (made !== false) return made && { made, isThis: isSure && sent.draft === draft }
    }
    return false
  }
  function remember() {
    const drafts = lost.get(matter) ?? []
    if (drafts.some((it) => it.draft === draft)) return
    const sent = { draft, since: Date.now(), find }
    lost.set(same, [sent]).set(matter, [...drafts, sent])
  }
  function close<Result>(result: Result): Result {
    lost.delete(matter)
    lost.delete(same)
    return result
  }
  /** What has arrived settles the matter, unless it can still be corrected. */
  function settled(found: Awaited<ReturnType<typeof arrived>>): FormOutcome<Made> | undefined {
    if (found && found.isThis) return close({ ok: true, data: found.made })
    if (!found || correct) return undefined
    msg('上一次提交的内容已送达，本次未提交')
    return close({ ok: false, why: 'earlier', data: found.made })
  }

  return alone(matter, async () => {
    const free = page && holdInput(page)
    try {
      return await deliver()
    } finally {
      free?.()
    }
  })

  async function deliver(): Promise<FormOutcome<Answer | Made>> {
    if (earlier && !earlier.isKnown && !(await earlier.load())) return unsure('网络异常，请稍后重试')
    const before = await arrived()
    if (before === undefined) return unsure(UNKNOWN)
    const known = settled(before)
    if (known) return known

    const hide = loadIng(title)
    const answer = before ? await correct!(before.made) : await call(method, path, fields)
    hide()
    if (answer.ok) return close(answer)
    if (answer.why === 'no-answer') remember()
    const after = await arrived()
    const outcome = settled(after)
    if (outcome || answer.why !== 'no-answer') return outcome ?? answer
    return unsure(after === undefined ? UNKNOWN : '网络异常，请稍后重试')
  }
}

/** Whether a record holds everything that was sent, be it as text or as a number. What a server adds doesn't matter. */
export function holds(record: unknown, sent: unknown): boolean {
  if (typeof sent !== 'object' || sent === null) return String(record ?? '') === String(sent ?? '')
  const kept = record as Record<string, unknown> | undefined
  return Object.entries(sent).every(([name, value]) => holds(kept?.[name], value))
}

/** For something that should be gone: whether an answer about it says so; nothing when there was none. */
export const hasNothing = (answer: Outcome<unknown>) =>
  answer.ok ? answer.data === undefined : answer.why === 'refused' || undefined

/**
 * Sends a step after which something is gone, or further on: deleted, cancelled, received. Unless the answer is a yes, the
 * page asks the server again by `isDone`, so that it shows how things stand; if they stand as the user has wished, that is
 * a success, also when the step was refused because it had been taken before.
 */
export async function sendStep<Answer, Fields extends object>(
  path: Endpoint<Answer, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
): Promise<boolean> {
  const answer = await call(method, path, fields, true)
  if (answer.ok) return true
  const done = await isDone()
  if (!done && answer.why === 'no-answer' && !answer.told) msg(done === false ? '网络异常，请稍后重试' : UNKNOWN)
  return done === true
}
