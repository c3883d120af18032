/** Saves catalogue entries of all kinds: new entries, corrections of the user's own, and proposed changes. */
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

/** Request fields that all kinds of entries share. */
interface CommonFields {
  id?: Id
  isAnonymous: Flag
  isUpdateAnonymous?: Flag
  updateDescribe?: string
}

/** Description of a proposed change. It must be confirmed before the proposal is sent. */
export interface ChangeNote {
  show: boolean
  text: string
  isConfirmed: boolean
}

interface EntryForm<Draft> {
  pictures: Pictures
  /** Returns the message for the first missing field. */
  missingFieldMessage: () => string | undefined
  createDraft: (pictures: string[], commonFields: CommonFields) => Draft
}

export interface SaveQuery {
  /** Entry to edit; missing for a new one. */
  id?: string
  /** Set if the entry is already in the catalogue. The edit is then a proposal. */
  isUpdateEdit?: string
}

export function useContribution<Draft extends { pic: string }>(
  { id, isUpdateEdit }: SaveQuery,
  kind: SaveKind<Draft>,
  form: EntryForm<Draft>,
) {
  const { leave, replace } = usePage()
  const isProposal = Boolean(id && isUpdateEdit)
  /** The entry as it was loaded into the form. */
  let loadedEntry: SavedEntry | undefined
  /** Whether the author of the entry and the editor of the proposal stay anonymous. */
  const anonymity = reactive<{ author: Flag; editor: Flag }>({ author: 0, editor: 0 })
  const note = reactive<ChangeNote>({ show: false, text: '', isConfirmed: false })

  const isLastChangedByUser = (entry?: SavedEntry) => String(entry?.updator) === String(signedInUserId())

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
   * Whether to hold back the proposal because another one is waiting for review, or because the check failed. Entries
   * that have never been changed aren't checked.
   */
  async function isProposalBlocked(): Promise<boolean> {
    if (!isProposal || !loadedEntry?.updator) return false
    const response = await callOrNotify('GET', kind.infoEndpoint, { id }, { showLoading: false })
    if (response.ok && response.data?.state === kind.inReviewState) msg(kind.inReviewMessage)
    return !response.ok || response.data?.state === kind.inReviewState
  }

  /**
   * Looks for the entry or proposal that a request without a response has saved. New entries are recognized by their
   * cover, proposals by the review state.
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
    return (
      entry?.state === kind.inReviewState &&
      loadedEntry?.state !== kind.inReviewState &&
      isLastChangedByUser(entry) &&
      entry
    )
  }

  const sender = useEntrySender(kind.saveEndpoint, findSavedEntry, isProposal)

  function showSuccess(newId?: Id) {
    if (!id) return replace(...kind.successPage(newId))
    msg('修改成功')
    leave()
  }

  const save = useSubmit(async (sending) => {
    // After a dropped response, the proposal under review may be the one that is being sent again.
    if (!sender.isOutcomeUnknown() && (await isProposalBlocked())) return
    const missingFieldMessage = form.missingFieldMessage()
    if (missingFieldMessage) return void msg(missingFieldMessage)
    if (isProposal && !note.isConfirmed) return void (note.show = true)
    const pictures = await form.pictures.waitForUploads(sending)
    const saved = pictures && (await sender.send(form.createDraft(pictures, commonFields())))
    if (saved) showSuccess(saved.id)
  })

  return { isNew: !id, isProposal, anonymity, note, restore, save }
}
export type Contribution = Pick<
  ReturnType<typeof useContribution>,
  'isNew' | 'isProposal' | 'anonymity' | 'note' | 'save'
>
