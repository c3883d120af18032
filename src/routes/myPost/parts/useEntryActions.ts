import { ref } from 'vue'
import { useOpenCorrection } from '@/catalogue/openCorrection'
import { openPage } from '@/kit/pages'
import type { ReloadableList } from '@/sending/rowRemoval'
import type { Id } from '@/types/account'
import type { Entry, ListKind } from './listKinds'
import { useRemoval } from './useRemoval'

export function useEntryActions<Row extends Entry>(
  { states, correction, withdraw, ...kind }: ListKind<Row>,
  list: ReloadableList<Row>,
) {
  const openEditor = useOpenCorrection(correction)
  /** Id of the entry to edit, while the server is asked whether it can be edited. */
  const openingId = ref<Id>()

  const remove = useRemoval(list)

  return {
    /** Entries in the catalogue can only be changed by a proposal. All others are edited directly. */
    edit({ id, state }: Row) {
      if (state !== states.accepted) return openPage(correction.formRoute, { id })
      if (!openEditor.isRunning()) openingId.value = id
      void openEditor(id)
    },
    isOpeningEditor: ({ id }: Row) => openEditor.isRunning() && openingId.value === id,
    /** Entries that are accepted or were edited by other users can't be deleted. */
    mayRemove: ({ state, updator, userId }: Row) =>
      state !== states.accepted && (!updator || String(updator) === String(userId)),
    remove: (entry: Row) => remove(entry, kind.remove),
    withdraw: (entry: Row) => remove(entry, withdraw),
  }
}
