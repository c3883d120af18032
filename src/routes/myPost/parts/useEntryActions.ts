import { ref } from 'vue'
import { useOpenCorrection } from '@/catalogue/openCorrection'
import { openPage } from '@/kit/pages'
import type { ReloadableList } from '@/sending/rowRemoval'
import type { Id } from '@/types/account'
import type { Entry, ListKind } from './listKinds'
import { useRemoval } from './useRemoval'

export function useEntryActions<Row extends Entry>(
  { states, correction, withdrawal, ...kind }: ListKind<Row>,
  list: ReloadableList<Row>,
) {
  const openEditorIfAllowed = useOpenCorrection(correction)
  /** Accepted entry whose edit button was tapped last. */
  const lastEditedId = ref<Id>()

  const remove = useRemoval(list)

  return {
    /**
     * Accepted entries can only be changed by a proposal, and not while an earlier one is under review. All others are
     * edited directly.
     */
    edit({ id, state }: Row) {
      if (state !== states.accepted) return openPage(correction.formRoute, { id })
      if (!openEditorIfAllowed.isRunning()) lastEditedId.value = id
      void openEditorIfAllowed(id)
    },
    isOpeningEditor: ({ id }: Row) => openEditorIfAllowed.isRunning() && lastEditedId.value === id,
    /** Entries that are accepted or were edited by other users can't be deleted. */
    canRemove: ({ state, updator, userId }: Row) =>
      state !== states.accepted && (!updator || String(updator) === String(userId)),
    remove: (entry: Row) => remove(entry, kind.removal),
    withdraw: (entry: Row) => remove(entry, withdrawal),
  }
}
