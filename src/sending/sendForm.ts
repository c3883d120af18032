import type { Resource } from '@/kit/resource'
import { call, type Failure, type Method, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, loadIng, msg } from '@/kit/toasts'
import { activePage, type Page } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { UNCONFIRMED_MESSAGE } from './sendAndVerify'
import { sendExclusively, requestsInFlight } from './sendOnce'

/** A draft that was sent without a response. */
interface UnansweredDraft {
  subject: string
  content: string
  sentAt: number
  /** From the options of that draft: it may compare the server's records with those that existed before the draft. */
  findOnServer: () => Promise<unknown>
}
/** Oldest first. Removed as soon as the server is known to have a draft about the same subject. */
let unansweredDrafts: UnansweredDraft[] = []
/** If the user leaves a form and sends the same content again within this time, it counts as the same draft. */
const SAME_DRAFT_PERIOD_MS = 10 * 60_000

/** A record that the server already has about the subject of the form. */
interface ExistingRecord<SavedRecord> {
  record: SavedRecord
  isSameDraft: boolean
  /** Whether an earlier draft of this page has created the record. If not, another device or user has. */
  isFromEarlierDraft: boolean
}

/**
 * `earlier-draft-kept`: the draft wasn't sent, because the server already has an earlier one that can't be changed. The
 * user has seen a message about it.
 */
export type FormOutcome<Data> = Outcome<Data> | { ok: false; reason: 'earlier-draft-kept'; data: Data }

type EarlierSubmissions = Pick<Resource<unknown>, 'hasLoaded' | 'load' | 'failureReason'>

interface FormOptions<Data, SavedRecord> {
  /** The page of the form, in case another one is active by now. */
  page?: Page
  /** Distinguishes the forms of a page that use the same endpoint. */
  key?: string
  /**
   * Records that existed before, if `findOnServer` recognizes a new record by comparing it with them. The form isn't
   * sent until they are loaded.
   */
  earlierSubmissions?: EarlierSubmissions
  /**
   * Looks for the record that this draft has created on the server. Resolves to false if the draft hasn't arrived, and
   * to undefined if that can't be determined.
   */
  findOnServer: () => Promise<SavedRecord | false | undefined>
  /** Updates the existing record with the content of this draft. Leave out if that is impossible. */
  updateExisting?: (record: SavedRecord) => Promise<Outcome<Data>>
  /**
   * Whether the existing record has the content of this draft. Required if another user, or another device of this
   * user, may have created the record.
   */
  matchesDraft?: (record: SavedRecord) => boolean
  method?: Method
  /** Text of the loading indicator. */
  title?: string
}

function failWithMessage(text: string): Failure {
  msg(text)
  return { ok: false, reason: 'no-response', isMessageShown: true }
}

/**
 * Loads a list unless it is loaded already, and returns the failure if that is impossible. Doesn't wait for a request in
 * flight, which may never get a response. Users who have to sign in see the sign-in page, not a network error.
 */
export async function ensureLoaded(list: EarlierSubmissions): Promise<Failure | undefined> {
  if (list.hasLoaded || (await list.load())) return undefined
  const { failureReason } = list
  return failureReason === 'signed-out' || failureReason === 'refused'
    ? { ok: false, reason: failureReason }
    : failWithMessage(NETWORK_ERROR)
}

/**
 * Sends a form so that it neither arrives twice nor gets lost. After a dropped response, and before a draft is sent
 * again, `findOnServer` checks whether it has arrived. After a network failure the user can therefore simply tap again.
 * If they have edited the form in between, the new content updates the existing record or, without `updateExisting`,
 * the user reads that the earlier draft was accepted and this one wasn't sent.
 */
export function sendForm<Data, Fields extends object, SavedRecord = Data>(
  path: Endpoint<Data, Fields>,
  fields: NoInfer<Fields>,
  {
    page,
    key,
    earlierSubmissions,
    findOnServer,
    updateExisting,
    matchesDraft,
    method = 'POST',
    title,
  }: FormOptions<Data, SavedRecord>,
): Promise<FormOutcome<Data | SavedRecord>> {
  /** Identifies the form. All drafts of the same form on the same page share it. */
  const subject = [path, key, (page ?? activePage.value)?.key].join()
  const content = [path, key, JSON.stringify(fields)].join()

  const hasSameSubject = (it: UnansweredDraft) => it.subject === subject
  /** A draft from another page belongs to the same subject only if its content is identical. */
  const hasSameContent = (it: UnansweredDraft) =>
    it.content === content && Date.now() - it.sentAt < SAME_DRAFT_PERIOD_MS
  const findOpenDrafts = () =>
    unansweredDrafts.some(hasSameSubject)
      ? unansweredDrafts.filter(hasSameSubject)
      : unansweredDrafts.filter(hasSameContent).slice(-1)

  /**
   * Checks whether one of the unanswered drafts has arrived. Resolves to its record, to false if none has arrived, and
   * to undefined if that can't be determined.
   */
  async function findExistingRecord(): Promise<ExistingRecord<SavedRecord> | false | undefined> {
    const drafts = findOpenDrafts()
    const isFromEarlierDraft = drafts.some((it) => it.content !== content)
    for (const draft of drafts) {
      const record = (await draft.findOnServer()) as SavedRecord | false | undefined
      if (record === false) continue
      // With several drafts, a plain `true` doesn't show which of them has arrived. With `updateExisting`, a later draft
      // may have changed the record.
      const canIdentifyDraft = drafts.length === 1 || (record !== true && !updateExisting)
      return (
        record && {
          record,
          isSameDraft: matchesDraft ? matchesDraft(record) : canIdentifyDraft && draft.content === content,
          isFromEarlierDraft,
        }
      )
    }
    return false
  }
  function rememberDraft() {
    if (!unansweredDrafts.some((it) => hasSameSubject(it) && it.content === content))
      unansweredDrafts.push({ subject, content, sentAt: Date.now(), findOnServer })
  }
  function forgetDrafts<Result>(result: Result): Result {
    unansweredDrafts = unansweredDrafts.filter((it) => !hasSameSubject(it) && !hasSameContent(it))
    return result
  }
  /**
   * Returns the outcome if nothing needs to be sent, because the server has this draft or one that can't be changed.
   * Otherwise undefined.
   */
  function outcomeWithoutSending(
    existing: ExistingRecord<SavedRecord> | false | undefined,
  ): FormOutcome<SavedRecord> | undefined {
    if (existing && existing.isSameDraft) return forgetDrafts({ ok: true, data: existing.record })
    if (!existing || updateExisting) return undefined
    msg(existing.isFromEarlierDraft ? '上一次提交的内容已送达，本次未提交' : '已在别处提交过，本次未提交')
    return forgetDrafts({ ok: false, reason: 'earlier-draft-kept', data: existing.record })
  }

  async function submitDraft(): Promise<FormOutcome<Data | SavedRecord>> {
    const failure = earlierSubmissions && (await ensureLoaded(earlierSubmissions))
    if (failure) return failure
    const recordBefore = await findExistingRecord()
    if (recordBefore === undefined) return failWithMessage(UNCONFIRMED_MESSAGE)
    const outcomeBefore = outcomeWithoutSending(recordBefore)
    if (outcomeBefore) return outcomeBefore

    const hideLoading = loadIng(title)
    const outcome = recordBefore ? await updateExisting!(recordBefore.record) : await call(method, path, fields)
    hideLoading()
    if (outcome.ok) return forgetDrafts(outcome)
    if (outcome.reason === 'no-response') rememberDraft()
    const recordAfter = await findExistingRecord()
    const outcomeAfter = outcomeWithoutSending(recordAfter)
    if (outcomeAfter || outcome.reason !== 'no-response') return outcomeAfter ?? outcome
    return failWithMessage(recordAfter === undefined ? UNCONFIRMED_MESSAGE : NETWORK_ERROR)
  }

  // If the user has left the form and entered the same content again, this waits for the first request.
  return (
    (requestsInFlight.get(content) as ReturnType<typeof submitDraft> | undefined) ??
    sendExclusively(content, submitDraft)
  )
}

/** Normalizes a value like the server does: trims text, removes trailing zeros from amounts, and treats 0 as empty. */
const normalize = (value: unknown) =>
  String(value ?? '')
    .replaceAll('\r\n', '\n')
    .trim()
    .replace(/^(\d+)(?:\.0*|(\.\d*[1-9])0*)$/, '$1$2')
    .replace(/^0$/, '')

/** Whether a record contains all the values that were sent. Ignores fields added by the server. */
export function containsValues(record: unknown, sentValues: unknown): boolean {
  if (typeof sentValues !== 'object' || sentValues === null) return normalize(record) === normalize(sentValues)
  const fields = record as Record<string, unknown> | undefined
  return Object.entries(sentValues).every(([name, value]) => containsValues(fields?.[name], value))
}

/** Creates a `findOnServer` for a single record: the draft has arrived if the record contains the values sent. */
export const createServerLookup =
  <SavedRecord>(loadRecord: () => Promise<Outcome<SavedRecord>>, sentValues: Partial<SavedRecord>) =>
  async (): Promise<SavedRecord | false | undefined> => {
    const outcome = await loadRecord()
    return outcome.ok ? containsValues(outcome.data, sentValues) && outcome.data : undefined
  }
