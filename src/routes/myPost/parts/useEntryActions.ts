import { ref } from 'vue'
import { useEditGuard } from '@/catalogue/editGuard'
import { openPage } from '@/kit/pages'
import type { OpenList } from '@/sending/takeOut'
import type { Id } from '@/types/account'
import type { Entry, ListKind } from './listKinds'
import { useRemoval } from './useRemoval'

/** What the buttons of one's own entries do. */
export function useEntryActions<Row extends Entry>(
  { states, correction, withdraw, ...kind }: ListKind<Row>,
  list: OpenList<Row>,
) {
  const correct = useEditGuard(correction)
  /** The entry that is about to be edited: first the server says whether it may. */
  const checked = ref<Id>()

  const remove = useRemoval(list)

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
