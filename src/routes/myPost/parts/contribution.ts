/** Saves catalogue entries of all kinds: new entries, corrections of the user's own, and proposed changes. */
import { reactive } from 'vue'
import type { Pictures } from '@/forms/formPictures'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { useSubmit } from '@/sending/submit'
import type { Flag, Id } from '@/types/account'
import { useEntrySender } from './entrySender'
import type { SavedEntry, SaveKind } from './saveKinds'

/** Request fields that all kinds of entries share. */
interface Signature {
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
  draft: (pictures: string[], signature: Signature) => Draft
}

/** `id`: the entry to edit. `isUpdateEdit`: the entry is already in the catalogue, so the edit is a proposal. */
export interface SaveQuery {
  id?: string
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

  const isMine = (entry?: SavedEntry) => String(entry?.updator) === String(signedInUserId())

  function restore(entry: SavedEntry) {
    loadedEntry = entry
    anonymity.author = entry.isAnonymous ?? 0
    // `isUpdateAnonymous` belongs to the previous editor, who may be another user.
    if (isMine(entry)) anonymity.editor = entry.isUpdateAnonymous ?? 0
  }
  const signature = (): Signature => ({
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
    const answer = await callOrNotify('GET', kind.info, { id }, false)
    if (answer.ok && answer.data?.state === kind.waiting) msg(kind.underReview)
    return !answer.ok || answer.data?.state === kind.waiting
  }

  /** Looks for a draft whose response was dropped: new entries by their cover, proposals by their review state. */
  async function findSent(draft: Draft): Promise<SavedEntry | false | undefined> {
    if (!id) {
      const ownEntries = await kind.findOwn(draft)
      return ownEntries.ok ? (ownEntries.data?.find(({ pic }) => pic === draft.pic) ?? false) : undefined
    }
    // Edits of the user's own entries are idempotent.
    if (!isProposal) return false
    const answer = await call('GET', kind.info, { id })
    if (!answer.ok) return undefined
    const entry = answer.data
    return entry?.state === kind.waiting && loadedEntry?.state !== kind.waiting && isMine(entry) && entry
  }

  const sender = useEntrySender(kind.save, findSent, isProposal)

  function finish(newId?: Id) {
    if (!id) return replace(...kind.notice(newId))
    msg('修改成功')
    leave()
  }

  const save = useSubmit(async (sending) => {
    // After a dropped response, the entry may be blocked by the user's own proposal.
    if (!sender.isOutcomeUnknown() && (await isProposalBlocked())) return
    const missingFieldMessage = form.missingFieldMessage()
    if (missingFieldMessage) return void msg(missingFieldMessage)
    if (isProposal && !note.isConfirmed) return void (note.show = true)
    const pictures = await form.pictures.waitForUploads(sending)
    const saved = pictures && (await sender.send(form.draft(pictures, signature())))
    if (saved) finish(saved.id)
  })

  return { isNew: !id, isProposal, anonymity, note, restore, save }
}
export type Contribution = Pick<
  ReturnType<typeof useContribution>,
  'isNew' | 'isProposal' | 'anonymity' | 'note' | 'save'
>
