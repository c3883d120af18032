import type { Resource } from '@/kit/resource'
import { call, type Failure, type Method, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, loadIng, msg } from '@/kit/notices'
import { activePage, type Page } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { UNCONFIRMED } from './sendAndVerify'
import { sendExclusively, requestsInFlight } from './sendOnce'

/** A draft that was sent but got no response. */
interface UnansweredDraft {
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
let unansweredDrafts: UnansweredDraft[] = []
/**
 * If the user leaves a form and sends the same content again within this time (in milliseconds), it counts as the same
 * draft.
 */
const SAME_DRAFT_PERIOD = 10 * 60_000

/** What the server already has about a subject. */
interface ExistingRecord<Made> {
  made: Made
  isSameDraft: boolean
  /** True if it comes from an earlier draft of this page, false if it comes from another device or user. */
  isFromEarlierDraft: boolean
}

/** `earlier`: the server already has an earlier draft, which can't be corrected. The user has been informed. */
export type FormOutcome<Data> = Outcome<Data> | { ok: false; reason: 'earlier'; data: Data }

type Earlier = Pick<Resource<unknown>, 'hasLoaded' | 'load' | 'failureReason'>

interface FormOptions<Data, Made> {
  /** The page of the form, in case another one is active by now. */
  page?: Page
  /** Distinguishes the things that the same page can send. */
  key?: string
  /**
   * What existed before, if a new record can only be recognized by comparison. The form isn't sent until this is
   * loaded.
   */
  earlierRecords?: Earlier
  /**
   * Looks for the record that this draft has created on the server. False if the draft hasn't arrived, undefined if
   * that can't be determined.
   */
  findOnServer: () => Promise<Made | false | undefined>
  /** Sends the draft as a change to the existing record. */
  updateExisting?: (made: Made) => Promise<Outcome<Data>>
  /**
   * Whether the existing record has the content of this draft. It may come from another user, or from another device of
   * this user.
   */
  matchesDraft?: (made: Made) => boolean
  method?: Method
  title?: string
}

function failWithMessage(text: string): Failure {
  msg(text)
  return { ok: false, reason: 'no-response', isMessageShown: true }
}

/**
 * Makes sure that `earlier` is loaded. Doesn't wait for a request in flight, which may never get a response. Users who
 * have to sign in are already on the sign-in page and see no network error.
 */
export async function ensureLoaded(earlier: Earlier): Promise<Failure | undefined> {
  if (earlier.hasLoaded || (await earlier.load())) return undefined
  const { failureReason } = earlier
  return failureReason === 'signed-out' || failureReason === 'refused'
    ? { ok: false, reason: failureReason }
    : failWithMessage(NETWORK_ERROR)
}

/**
 * Sends a form so that it neither arrives twice nor gets lost. After a dropped response, and before a draft is sent
 * again, `find` checks whether it has arrived. After a network failure the user can therefore simply tap again. Content
 * that was changed in between is never reported as sent by mistake: it corrects the existing record, or the user reads
 * that the earlier draft counts.
 */
export function sendForm<Data, Fields extends object, Made = Data>(
  path: Endpoint<Data, Fields>,
  fields: NoInfer<Fields>,
  {
    page,
    key,
    earlierRecords,
    findOnServer,
    updateExisting,
    matchesDraft,
    method = 'POST',
    title,
  }: FormOptions<Data, Made>,
): Promise<FormOutcome<Data | Made>> {
  /** Identifies what the form is about. All drafts of a page about the same thing share it. */
  const subject = [path, key, (page ?? activePage.value)?.key].join()
  const content = [path, key, JSON.stringify(fields)].join()

  const hasSameSubject = (it: UnansweredDraft) => it.subject === subject
  /** A draft from another page belongs to the same subject only if its content is identical. */
  const hasSameContent = (it: UnansweredDraft) => it.content === content && Date.now() - it.since < SAME_DRAFT_PERIOD
  const openDrafts = () =>
    unansweredDrafts.some(hasSameSubject)
      ? unansweredDrafts.filter(hasSameSubject)
      : unansweredDrafts.filter(hasSameContent).slice(-1)

  /**
   * Looks for the drafts without a response on the server. False if none has arrived, undefined if that can't be
   * determined.
   */
  async function findExisting(): Promise<ExistingRecord<Made> | false | undefined> {
    const drafts = openDrafts()
    const isFromEarlierDraft = drafts.some((it) => it.content !== content)
    for (const sent of drafts) {
      const made = (await sent.find()) as Made | false | undefined
      if (made === false) continue
      // With several drafts, a plain `true` doesn't show which of them has arrived, and the record may have been
      // corrected since.
      const isSure = drafts.length === 1 || (made !== true && !updateExisting)
      return (
        made && {
          made,
          isSameDraft: matchesDraft ? matchesDraft(made) : isSure && sent.content === content,
          isFromEarlierDraft,
        }
      )
    }
    return false
  }
  function rememberDraft() {
    if (!unansweredDrafts.some((it) => hasSameSubject(it) && it.content === content))
      unansweredDrafts.push({ subject, content, since: Date.now(), find: findOnServer })
  }
  function closeDrafts<Result>(result: Result): Result {
    unansweredDrafts = unansweredDrafts.filter((it) => !hasSameSubject(it) && !hasSameContent(it))
    return result
  }
  /** Returns the final outcome if the server has this draft, or an earlier one that can't be corrected. */
  function finalOutcome(found?: ExistingRecord<Made> | false): FormOutcome<Made> | undefined {
    if (found && found.isSameDraft) return closeDrafts({ ok: true, data: found.made })
    if (!found || updateExisting) return undefined
    msg(found.isFromEarlierDraft ? '上一次提交的内容已送达，本次未提交' : '已在别处提交过，本次未提交')
    return closeDrafts({ ok: false, reason: 'earlier', data: found.made })
  }

  async function submitDraft(): Promise<FormOutcome<Data | Made>> {
    const failure = earlierRecords && (await ensureLoaded(earlierRecords))
    if (failure) return failure
    const existingBefore = await findExisting()
    if (existingBefore === undefined) return failWithMessage(UNCONFIRMED)
    const outcomeBefore = finalOutcome(existingBefore)
    if (outcomeBefore) return outcomeBefore

    const hideLoading = loadIng(title)
    const answer = existingBefore ? await updateExisting!(existingBefore.made) : await call(method, path, fields)
    hideLoading()
    if (answer.ok) return closeDrafts(answer)
    if (answer.reason === 'no-response') rememberDraft()
    const existingAfter = await findExisting()
    const outcome = finalOutcome(existingAfter)
    if (outcome || answer.reason !== 'no-response') return outcome ?? answer
    return failWithMessage(existingAfter === undefined ? UNCONFIRMED : NETWORK_ERROR)
  }

  // If the user has left the form and entered the same content again, this waits for the first request.
  return (
    (requestsInFlight.get(content) as ReturnType<typeof submitDraft> | undefined) ??
    sendExclusively(content, submitDraft)
  )
}

/** Normalizes a value like the server does: trims text, removes trailing zeros from amounts, and treats 0 as empty. */
const normalized = (value: unknown) =>
  String(value ?? '')
    .replaceAll('\r\n', '\n')
    .trim()
    .replace(/^(\d+)(?:\.0*|(\.\d*[1-9])0*)$/, '$1$2')
    .replace(/^0$/, '')

/** Whether a record contains everything that was sent. Fields added by the server are ignored. */
export function containsValues(record: unknown, sent: unknown): boolean {
  if (typeof sent !== 'object' || sent === null) return normalized(record) === normalized(sent)
  const fields = record as Record<string, unknown> | undefined
  return Object.entries(sent).every(([name, value]) => containsValues(fields?.[name], value))
}

/** Creates a `find` for a single record: the draft has arrived if the record contains the values sent. */
export const findRecordWith =
  <Kept>(loadRecord: () => Promise<Outcome<Kept>>, sent: Partial<Kept>) =>
  async (): Promise<Kept | false | undefined> => {
    const answer = await loadRecord()
    return answer.ok ? containsValues(answer.data, sent) && answer.data : undefined
  }
