import { ref } from 'vue'
import { useOpenCorrection } from '@/catalogue/openCorrection'
import { openPage } from '@/kit/pages'
import type { ReloadableList } from '@/sending/rowRemoval'
import type { Id } from '@/types/account'
import type { Entry, ListKind } from './listKinds'
import { useRemoval } from './useRemoval'

/** Editing and deleting for a list of the user's own catalogue entries. */
export function useEntryActions<Row extends Entry>(
  { reviewStates, correction, removal, withdrawal }: ListKind<Row>,
  list: ReloadableList<Row>,
) {
  const openEditorIfAllowed = useOpenCorrection(correction)
  /** Accepted entry whose edit button was tapped last. */
  const lastEditedId = ref<Id>()

  const remove = useRemoval(list)

  return {
    /**
     * Opens the form for an entry. Changes to an accepted entry are proposals, so its form doesn't open while an
     * earlier proposal is under review.
     */
    edit({ id, state }: Row) {
      if (state !== reviewStates.accepted) return openPage(correction.formRoute, { id })
      if (!openEditorIfAllowed.isRunning()) lastEditedId.value = id
      void openEditorIfAllowed(id)
    },
    isOpeningEditor: ({ id }: Row) => openEditorIfAllowed.isRunning() && lastEditedId.value === id,
    /** Entries that are accepted or were edited by other users can't be deleted. */
    canRemove: ({ state, updator, userId }: Row) =>
      state !== reviewStates.accepted && (!updator || String(updator) === String(userId)),
    remove: (entry: Row) => remove(entry, removal),
    withdraw: (entry: Row) => remove(entry, withdrawal),
  }
}
