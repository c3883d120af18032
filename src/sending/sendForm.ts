import type { Resource } from '@/kit/resource'
import { call, type Failure, type Method, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, loadIng, msg } from '@/kit/toasts'
import { activePage, type Page } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { UNCONFIRMED_MESSAGE } from './sendAndVerify'
import { sendExclusively, requestsInFlight } from './sendOnce'

/** Content of a form that was sent, but got no response. */
interface UnansweredDraft {
  formKey: string
  content: string
  sentAt: number
  /** From the options of that draft. */
  findOnServer: () => Promise<unknown>
}
/** Oldest first. Removed as soon as the server is known to have a draft of the same form. */
let unansweredDrafts: UnansweredDraft[] = []
/** If the user leaves a form and sends the same content again within this time, it counts as the same draft. */
const SAME_DRAFT_PERIOD_MS = 10 * 60_000

/** What the server has already saved from this form. */
interface ExistingSubmission<Saved> {
  saved: Saved
  /** Whether it has the content of the current draft. */
  isSameDraft: boolean
  /**
   * Whether it may come from an earlier draft of this form. If both flags are false, another device or user sent it.
   */
  isFromEarlierDraft: boolean
}

/**
 * `earlier-draft-kept`: the server already has an earlier draft, or one from another device or user, that can't be
 * changed. The user has seen a message about it.
 */
export type FormOutcome<Data> = Outcome<Data> | { ok: false; reason: 'earlier-draft-kept'; data: Data }

type EarlierSubmissions = Pick<Resource<unknown>, 'hasLoaded' | 'load' | 'failureReason'>

interface FormOptions<Data, Saved> {
  /** The page of the form, in case another one is active by now. */
  page?: Page
  /** Distinguishes the forms of a page that use the same endpoint. */
  key?: string
  /**
   * What was on the server before, if `findOnServer` recognises the draft by comparing with it. The form isn't sent
   * until this is loaded.
   */
  earlierSubmissions?: EarlierSubmissions
  /**
   * Looks up what the server has saved from this draft. Resolves to false if the draft hasn't arrived, and to undefined
   * if that can't be determined.
   */
  findOnServer: () => Promise<Saved | false | undefined>
  /** Replaces an earlier draft on the server with this one. Leave out if that is impossible. */
  updateExisting?: (saved: Saved) => Promise<Outcome<Data>>
  /**
   * Whether `saved` has the content of this draft. Required if it may come from another user, or from another device of
   * this user.
   */
  matchesDraft?: (saved: Saved) => boolean
  method?: Method
  /** Text of the loading indicator. */
  title?: string
}

function failWithMessage(text: string): Failure {
  msg(text)
  return { ok: false, reason: 'no-response', isMessageShown: true }
}

/**
 * Loads a list unless it is loaded already, and returns the failure if that is impossible. Doesn't wait for a request
 * in flight, which may never get a response. Users who have to sign in see the sign-in page, not a network error.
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
 * If they have edited the form in between, the new content replaces the earlier draft or, without `updateExisting`,
 * the user reads that the earlier draft was accepted and this one wasn't sent.
 */
export function sendForm<Data, Fields extends object, Saved = Data>(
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
  }: FormOptions<Data, Saved>,
): Promise<FormOutcome<Data | Saved>> {
  const formKey = [path, key, (page ?? activePage.value)?.key].join()
  const content = [path, key, JSON.stringify(fields)].join()

  const isOfThisForm = (it: UnansweredDraft) => it.formKey === formKey
  /** The user may have left the form and entered the same content on another page. */
  const hasSameContent = (it: UnansweredDraft) =>
    it.content === content && Date.now() - it.sentAt < SAME_DRAFT_PERIOD_MS
  const findRelatedDrafts = () =>
    unansweredDrafts.some(isOfThisForm)
      ? unansweredDrafts.filter(isOfThisForm)
      : unansweredDrafts.filter(hasSameContent).slice(-1)

  /**
   * Checks whether one of the unanswered drafts has arrived. Resolves to false if none has, and to undefined if that
   * can't be determined.
   */
  async function findExistingSubmission(): Promise<ExistingSubmission<Saved> | false | undefined> {
    const drafts = findRelatedDrafts()
    const isFromEarlierDraft = drafts.some((it) => it.content !== content)
    for (const draft of drafts) {
      const saved = (await draft.findOnServer()) as Saved | false | undefined
      if (saved === undefined) return undefined
      if (!saved) continue
      // With several drafts, a plain `true` doesn't show which of them has arrived. With `updateExisting`, a later draft
      // may have replaced this one.
      const canIdentifyDraft = drafts.length === 1 || (saved !== true && !updateExisting)
      const isSameDraft = matchesDraft ? matchesDraft(saved) : canIdentifyDraft && draft.content === content
      return { saved, isSameDraft, isFromEarlierDraft }
    }
    return false
  }
  function rememberDraft() {
    if (!unansweredDrafts.some((it) => isOfThisForm(it) && it.content === content))
      unansweredDrafts.push({ formKey, content, sentAt: Date.now(), findOnServer })
  }
  function forgetDrafts<Result>(result: Result): Result {
    unansweredDrafts = unansweredDrafts.filter((it) => !isOfThisForm(it) && !hasSameContent(it))
    return result
  }
  /**
   * Returns the outcome if nothing needs to be sent, because the server has this draft or one that can't be changed.
   * Otherwise undefined.
   */
  function outcomeWithoutSending(
    existing: ExistingSubmission<Saved> | false | undefined,
  ): FormOutcome<Saved> | undefined {
    if (existing && existing.isSameDraft) return forgetDrafts({ ok: true, data: existing.saved })
    if (!existing || updateExisting) return undefined
    msg(existing.isFromEarlierDraft ? '上一次提交的内容已送达，本次未提交' : '已在别处提交过，本次未提交')
    return forgetDrafts({ ok: false, reason: 'earlier-draft-kept', data: existing.saved })
  }

  async function submitDraft(): Promise<FormOutcome<Data | Saved>> {
    const failure = earlierSubmissions && (await ensureLoaded(earlierSubmissions))
    if (failure) return failure
    const submissionBefore = await findExistingSubmission()
    if (submissionBefore === undefined) return failWithMessage(UNCONFIRMED_MESSAGE)
    const outcomeBefore = outcomeWithoutSending(submissionBefore)
    if (outcomeBefore) return outcomeBefore

    const hideLoading = loadIng(title)
    const outcome = submissionBefore ? await updateExisting!(submissionBefore.saved) : await call(method, path, fields)
    hideLoading()
    if (outcome.ok) return forgetDrafts(outcome)
    if (outcome.reason === 'no-response') rememberDraft()
    const submissionAfter = await findExistingSubmission()
    const outcomeAfter = outcomeWithoutSending(submissionAfter)
    if (outcomeAfter || outcome.reason !== 'no-response') return outcomeAfter ?? outcome
    return failWithMessage(submissionAfter === undefined ? UNCONFIRMED_MESSAGE : NETWORK_ERROR)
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

/** Whether saved data contains all the values that were sent. Ignores fields added by the server. */
export function containsValues(saved: unknown, sentValues: unknown): boolean {
  if (typeof sentValues !== 'object' || sentValues === null) return normalize(saved) === normalize(sentValues)
  const savedFields = saved as Record<string, unknown> | undefined
  return Object.entries(sentValues).every(([name, value]) => containsValues(savedFields?.[name], value))
}

/** Creates a `findOnServer`: the draft has arrived if the data that `loadSaved` returns contains the sent values. */
export const createServerLookup =
  <Saved>(loadSaved: () => Promise<Outcome<Saved>>, sentValues: Partial<Saved>) =>
  async (): Promise<Saved | false | undefined> => {
    const outcome = await loadSaved()
    return outcome.ok ? containsValues(outcome.data, sentValues) && outcome.data : undefined
  }
