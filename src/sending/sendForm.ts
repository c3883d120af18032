import type { Answered } from '@/kit/answer'
import { call, type Failure, type Method, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, loadIng, msg } from '@/kit/notices'
import { front, type Page } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { UNKNOWN } from './sendAndVerify'
import { alone, underWay } from './sendOnce'

/** A draft that was sent but got no response. */
interface Lost {
  subject: string
  content: string
  since: number
  /** The draft's own `find`, which knows what existed before the draft was sent. */
  find: () => Promise<unknown>
}
/**
 * Drafts without a response, oldest first. Removed as soon as it is known that a draft about the same subject has
 * arrived.
 */
let lost: Lost[] = []
/**
 * If the user leaves a form and sends the same content again within this time (in milliseconds), it counts as the same
 * draft.
 */
const MEANS_THE_SAME = 10 * 60_000

/** What the server already has about a subject. */
interface Found<Made> {
  made: Made
  isThis: boolean
  /** True if it comes from an earlier draft of this page, false if it comes from another device or user. */
  isEarlier: boolean
}

/** `earlier`: the server already has an earlier draft, which can't be corrected. The user has been informed. */
export type FormOutcome<Answer> = Outcome<Answer> | { ok: false; why: 'earlier'; data: Answer }

type Earlier = Pick<Answered<unknown>, 'isKnown' | 'load' | 'missing'>

interface FormOptions<Answer, Made> {
  /** The page of the form, in case another one is active by now. */
  page?: Page
  /** Distinguishes the things that the same page can send. */
  key?: string
  /**
   * What existed before, if a new record can only be recognized by comparison. The form isn't sent until this is
   * loaded.
   */
  earlier?: Earlier
  /**
   * Looks for the record that this draft has created on the server. False if the draft hasn't arrived, undefined if
   * that can't be determined.
   */
  find: () => Promise<Made | false | undefined>
  /** Sends the draft as a change to the existing record. */
  correct?: (made: Made) => Promise<Outcome<Answer>>
  /**
   * Whether the existing record has the content of this draft. It may come from another user, or from another device of
   * this user.
   */
  isSame?: (made: Made) => boolean
  method?: Method
  title?: string
}

function unsure(text: string): Failure {
  msg(text)
  return { ok: false, why: 'no-answer', told: true }
}

/**
 * Makes sure that `earlier` is loaded. Doesn't wait for a request in flight, which may never get a response. Users who
 * have to sign in are already on the sign-in page and see no network error.
 */
export async function learn(earlier: Earlier): Promise<Failure | undefined> {
  if (earlier.isKnown || (await earlier.load())) return undefined
  const { missing } = earlier
  return missing === 'signed-out' || missing === 'refused' ? { ok: false, why: missing } : unsure(NETWORK_ERROR)
}

/**
 * Sends a form so that it neither arrives twice nor gets lost. After a dropped response, and before a draft is sent
 * again, `find` checks whether it has arrived. After a network failure the user can therefore simply tap again. Content
 * that was changed in between is never reported as sent by mistake: it corrects the existing record, or the user reads
 * that the earlier draft counts.
 */
export function sendForm<Answer, Fields extends object, Made = Answer>(
  path: Endpoint<Answer, Fields>,
  fields: NoInfer<Fields>,
  { page, key, earlier, find, correct, isSame, method = 'POST', title }: FormOptions<Answer, Made>,
): Promise<FormOutcome<Answer | Made>> {
  /** Identifies what the form is about. All drafts of a page about the same thing share it. */
  const subject = [path, key, (page ?? front.value)?.key].join()
  const content = [path, key, JSON.stringify(fields)].join()

  const isOurs = (it: Lost) => it.subject === subject
  /** A draft from another page belongs to the same subject only if its content is identical. */
  const isRepeated = (it: Lost) => it.content === content && Date.now() - it.since < MEANS_THE_SAME
  const openDrafts = () => (lost.some(isOurs) ? lost.filter(isOurs) : lost.filter(isRepeated).slice(-1))

  /**
   * Looks for the drafts without a response on the server. False if none has arrived, undefined if that can't be
   * determined.
   */
  async function arrived(): Promise<Found<Made> | false | undefined> {
    const drafts = openDrafts()
    const isEarlier = drafts.some((it) => it.content !== content)
    for (const sent of drafts) {
      const made = (await sent.find()) as Made | false | undefined
      if (made === false) continue
      // With several drafts, a plain `true` doesn't show which of them has arrived, and the record may have been
      // corrected since.
      const isSure = drafts.length === 1 || (made !== true && !correct)
      return made && { made, isThis: isSame ? isSame(made) : isSure && sent.content === content, isEarlier }
    }
    return false
  }
  function remember() {
    if (!lost.some((it) => isOurs(it) && it.content === content))
      lost.push({ subject, content, since: Date.now(), find })
  }
  function close<Result>(result: Result): Result {
    lost = lost.filter((it) => !isOurs(it) && !isRepeated(it))
    return result
  }
  /** Returns the final outcome if the server has this draft, or an earlier one that can't be corrected. */
  function settled(found?: Found<Made> | false): FormOutcome<Made> | undefined {
    if (found && found.isThis) return close({ ok: true, data: found.made })
    if (!found || correct) return undefined
    msg(found.isEarlier ? '上一次提交的内容已送达，本次未提交' : '已在别处提交过，本次未提交')
    return close({ ok: false, why: 'earlier', data: found.made })
  }

  async function deliver(): Promise<FormOutcome<Answer | Made>> {
    const failure = earlier && (await learn(earlier))
    if (failure) return failure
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
    return unsure(after === undefined ? UNKNOWN : NETWORK_ERROR)
  }

  // If the user has left the form and entered the same content again, this waits for the first request.
  return (underWay.get(content) as ReturnType<typeof deliver> | undefined) ?? alone(content, deliver)
}

/** Normalizes a value like the server does: trims text, removes trailing zeros from amounts, and treats 0 as empty. */
const kept = (value: unknown) =>
  String(value ?? '')
    .replaceAll('\r\n', '\n')
    .trim()
    .replace(/^(\d+)(?:\.0*|(\.\d*[1-9])0*)$/, '$1$2')
    .replace(/^0$/, '')

/** Whether a record contains everything that was sent. Fields added by the server are ignored. */
export function holds(record: unknown, sent: unknown): boolean {
  if (typeof sent !== 'object' || sent === null) return kept(record) === kept(sent)
  const fields = record as Record<string, unknown> | undefined
  return Object.entries(sent).every(([name, value]) => holds(fields?.[name], value))
}

/** Creates a `find` for a single record: the draft has arrived if the record contains the values sent. */
export const recordSays =
  <Kept>(ask: () => Promise<Outcome<Kept>>, sent: Partial<Kept>) =>
  async (): Promise<Kept | false | undefined> => {
    const answer = await ask()
    return answer.ok ? holds(answer.data, sent) && answer.data : undefined
  }
