/** Saves the forms for records, versions and artists. Changes to accepted entries are sent as proposals. */
import { reactive } from 'vue'
import type { Pictures } from '@/forms/formPictures'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { useSubmit } from '@/sending/submit'
import type { Flag, Id } from '@/types/account'
import { useEntrySender } from './entrySender'
import type { SavedEntry, SaveKind } from './saveKinds'

export const MAX_PICTURE_COUNT = 15

interface CommonFields {
  id?: Id
  isAnonymous: Flag
  isUpdateAnonymous?: Flag
  updateDescribe?: string
}

/** Description of a proposed change. It must be confirmed before the proposal is sent. */
export interface ChangeNote {
  isSheetOpen: boolean
  text: string
  isConfirmed: boolean
}

interface EntryForm<Draft> {
  pictures: Pictures
  missingFieldMessage: () => string | undefined
  createDraft: (pictureUrls: string[], commonFields: CommonFields) => Draft
}

export interface SaveQuery {
  /** Id of the entry to edit; missing for a new entry. */
  id?: string
  /** Set if the entry has already been accepted. Changes to it are proposals, which the operator reviews. */
  isUpdateEdit?: string
}

export function useContribution<Draft extends { pic: string }>(
  { id, isUpdateEdit }: SaveQuery,
  kind: SaveKind<Draft>,
  form: EntryForm<Draft>,
) {
  const { leave, replace } = usePage()
  const isProposal = Boolean(id && isUpdateEdit)
  let loadedEntry: SavedEntry | undefined
  /** Whether the author of the entry and the editor of the proposal stay anonymous. */
  const anonymity = reactive<{ author: Flag; editor: Flag }>({ author: 0, editor: 0 })
  const note = reactive<ChangeNote>({ isSheetOpen: false, text: '', isConfirmed: false })

  const isLastChangedByUser = (entry?: SavedEntry) => String(entry?.updator) === String(signedInUserId())

  /** For forms that have loaded the entry to edit. Restores the user's choice of anonymity. */
  function restore(entry: SavedEntry) {
    loadedEntry = entry
    anonymity.author = entry.isAnonymous ?? 0
    // `isUpdateAnonymous` belongs to the previous editor, who may be another user.
    if (isLastChangedByUser(entry)) anonymity.editor = entry.isUpdateAnonymous ?? 0
  }
  const commonFields = (): CommonFields => ({
    // Use the id as the server sent it: long ids lose digits when converted to a number.
    id: loadedEntry?.id ?? id,
    isAnonymous: anonymity.author,
    ...(isProposal && { isUpdateAnonymous: anonymity.editor, updateDescribe: note.text }),
  })

  /**
   * Returns true, after showing a message, if another proposal is waiting for review or if the request that checks this
   * fails. Entries without an `updator` have never been changed, so there is no proposal to check.
   */
  async function isProposalBlocked(): Promise<boolean> {
    if (!isProposal || !loadedEntry?.updator) return false
    const response = await callOrNotify('GET', kind.infoEndpoint, { id }, { showLoading: false })
    if (response.ok && response.data?.state === kind.inReviewState) msg(kind.inReviewMessage)
    return !response.ok || response.data?.state === kind.inReviewState
  }

  /**
   * Looks for the entry or proposal that an earlier request has saved, although its response was dropped. New entries
   * are recognized by their cover, proposals by the review state. Resolves to undefined if the lookup fails.
   */
  async function findSavedEntry(draft: Draft): Promise<SavedEntry | false | undefined> {
    if (!id) {
      const ownEntries = await kind.loadOwnEntries(draft)
      return ownEntries.ok ? (ownEntries.data?.find(({ pic }) => pic === draft.pic) ?? false) : undefined
    }
    // Edits of the user's own entries are idempotent.
    if (!isProposal) return false
    const response = await call('GET', kind.infoEndpoint, { id })
    if (!response.ok) return undefined
    const entry = response.data
    const isReviewNew = entry?.state === kind.inReviewState && loadedEntry?.state !== kind.inReviewState
    return isReviewNew && isLastChangedByUser(entry) && entry
  }

  const sender = useEntrySender(kind.saveEndpoint, findSavedEntry, isProposal)

  function closeWithSuccess(newId?: Id) {
    if (!id) return replace(...kind.successPage(newId))
    msg('修改成功')
    leave()
  }

  const save = useSubmit(async (context) => {
    // After a dropped response, the proposal under review may be the one that is being sent again.
    if (!sender.isOutcomeUnknown() && (await isProposalBlocked())) return
    const missingFieldMessage = form.missingFieldMessage()
    if (missingFieldMessage) return void msg(missingFieldMessage)
    if (isProposal && !note.isConfirmed) return void (note.isSheetOpen = true)
    const pictureUrls = await form.pictures.waitForUploads(context)
    const savedEntry = pictureUrls && (await sender.send(form.createDraft(pictureUrls, commonFields())))
    if (savedEntry) closeWithSuccess(savedEntry.id)
  })

  return { isNew: !id, isProposal, anonymity, note, restore, save }
}
export type Contribution = Pick<
  ReturnType<typeof useContribution>,
  'isNew' | 'isProposal' | 'anonymity' | 'note' | 'save'
>
