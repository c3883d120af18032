/** How an entry of the catalogue is saved, whatever its kind: a new one, an own one corrected, or a change proposed. */
import { reactive } from 'vue'
import type { Pictures } from '@/forms/formPictures'
import { call, callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { viewerId } from '@/kit/signIn'
import { useSubmit } from '@/sending/submit'
import type { Flag, Id } from '@/types/account'
import { useEntrySender } from './entrySender'
import type { Reviewed, SaveKind } from './saveKinds'

/** What an entry says about the way in which it is saved. */
interface Signature {
  id?: Id
  isAnonymous: Flag
  isUpdateAnonymous?: Flag
  updateDescribe?: string
}

/** What a proposal says that it changes. Only a confirmed text counts. */
export interface Note {
  show: boolean
  text: string
  isConfirmed: boolean
}

interface EntryForm<Draft> {
  pictures: Pictures
  /** Names what is still missing, one thing at a time. */
  missing: () => string | undefined
  draft: (pictures: string[], signature: Signature) => Draft
}

/** With an `id` that entry is changed; `isUpdateEdit` says that it is in the catalogue, so the change is a proposal. */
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
  /** The entry as the form has found it. */
  let known: Reviewed | undefined
  /** Whether the user's name stays hidden, as that of the author or of who changes the entry. */
  const anonymity = reactive<{ author: Flag; editor: Flag }>({ author: 0, editor: 0 })
  const note = reactive<Note>({ show: false, text: '', isConfirmed: false })

  const isMine = (entry?: Reviewed) => String(entry?.updator) === String(viewerId())

  function restore(entry: Reviewed) {
    known = entry
    anonymity.author = entry.isAnonymous ?? 0
    // Who has changed it before may have been somebody else.
    if (isMine(entry)) anonymity.editor = entry.isUpdateAnonymous ?? 0
  }
  const signature = (): Signature => ({
    // As the server writes it: a number can't hold all digits of a long one.
    id: known?.id ?? id,
    isAnonymous: anonymity.author,
    ...(isProposal && { isUpdateAnonymous: anonymity.editor, updateDescribe: note.text }),
  })

  /** Somebody else may have proposed a change since the form was opened; nobody has to an entry that was never changed. */
  async function isClosed(): Promise<boolean> {
    if (!isProposal || !known?.updator) return false
    const answer = await callAloud('GET', kind.info, { id }, false)
    if (answer.ok && answer.data?.state === kind.waiting) msg(kind.underReview)
    return !answer.ok || answer.data?.state === kind.waiting
  }

  /** What came of a draft whose answer got lost: a new entry is known by its cover, a proposal by its review. */
  async function findSent(draft: Draft): Promise<Reviewed | false | undefined> {
    if (!id) {
      const own = await kind.findOwn(draft)
      return own.ok ? (own.data?.find(({ pic }) => pic === draft.pic) ?? false) : undefined
    }
    // A change of an own entry can go out twice.
    if (!isProposal) return false
    const answer = await call('GET', kind.info, { id })
    if (!answer.ok) return undefined
    const entry = answer.data
    return entry?.state === kind.waiting && known?.state !== kind.waiting && isMine(entry) && entry
  }

  const sender = useEntrySender(kind.save, findSent, isProposal)

  function finish(newId?: Id) {
    if (!id) return replace(...kind.notice(newId))
    msg('修改成功')
    leave()
  }

  const save = useSubmit(async (sending) => {
    // What closes the entry may be the very change of which nobody knows whether it has arrived.
    if (!sender.isInDoubt() && (await isClosed())) return
    const missing = form.missing()
    if (missing) return void msg(missing)
    if (isProposal && !note.isConfirmed) return void (note.show = true)
    const pictures = await form.pictures.ready(sending)
    const saved = pictures && (await sender.send(form.draft(pictures, signature())))
    if (saved) finish(saved.id)
  })

  return { isNew: !id, isProposal, anonymity, note, restore, save }
}
export type Contribution = Pick<
  ReturnType<typeof useContribution>,
  'isNew' | 'isProposal' | 'anonymity' | 'note' | 'save'
>
