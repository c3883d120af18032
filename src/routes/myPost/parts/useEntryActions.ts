import { ref } from 'vue'
import { useEditGuard } from '@/catalogue/editGuard'
import { ask } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Entry, ListKind, Removal } from './listKinds'

/** The list in which the entries stand. */
interface Holder<Row> {
  remove: (isUnwanted: (row: Row) => boolean) => void
  refresh: () => unknown
}

/** What the buttons of one's own entries do. */
export function useEntryActions<Row extends Entry>(
  { states, correction, withdraw, ...kind }: ListKind<Row>,
  { remove: takeOut, refresh }: Holder<Row>,
) {
  const correct = useEditGuard(correction)
  /** The entry that is about to be edited: first the server says whether it may. */
  const checked = ref<Id>()

  const remove = oneAtATime(async (entry: Row, { question, send, done }: Removal) => {
    if (!(await ask(question))) return
    const answer = await send(entry.id)
    if (answer.ok) {
      msg(done)
      takeOut(({ id }) => id === entry.id)
    } else if (answer.why === 'refused') refresh()
  })

  return {
    /** Until its review an author may change an entry at will; in the catalogue it changes by proposals. */
    edit({ id, state }: Row) {
      if (state !== states.accepted) return openPage(correction.form, { id })
      if (!correct.isRunning()) checked.value = id
      void correct(id)
    },
    isChecked: ({ id }: Row) => correct.isRunning() && checked.value === id,
    /** Accepted entries stay, and so does what somebody else has worked on. */
    mayRemove: ({ state, updator, userId }: Row) =>
      state !== states.accepted && (!updator || String(updator) === String(userId)),
    remove: (entry: Row) => remove(entry, kind.remove),
    withdraw: (entry: Row) => remove(entry, withdraw),
  }
}
