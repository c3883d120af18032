import { computed, ref, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/toasts'
import { unavailableMessages } from '@/shop/cart/unavailableMessages'
import type { CartLine } from '@/types/cart'

/** Selected lines of the points cart, for checkout or, in edit mode, for deletion. */
export function useSelection(lines: Ref<CartLine[]>) {
  const isEdit = ref(false)
  const selectedIds = shallowRef<ReadonlySet<number>>(new Set())

  /** Lines that can't be bought can be selected only in edit mode. */
  const isSelected = (line: CartLine) => selectedIds.value.has(line.id) && (isEdit.value || !unavailableMessages(line))
  const selectedLines = computed(() => lines.value.filter(isSelected))
  /**
   * In edit mode, "select all" skips lines that are no longer on sale (`isInvalid`). They don't count here, so that a
   * second tap deselects the others.
   */
  const areAllSelected = (group: CartLine[]) =>
    group.some(isSelected) && group.every((line) => isSelected(line) || (isEdit.value && line.isInvalid))

  /** Selects the lines, or deselects them if `areSelected`. */
  function toggle(group: CartLine[], areSelected: boolean) {
    const canSelectUnavailable = isEdit.value || areSelected
    const messages = canSelectUnavailable ? undefined : group.map(unavailableMessages).find(Boolean)
    if (messages) return void msg(messages.selectMessage)
    const ids = group.map(({ id }) => id)
    selectedIds.value = new Set([
      ...selectedLines.value.map(({ id }) => id).filter((id) => !ids.includes(id)),
      ...(areSelected ? [] : ids),
    ])
  }

  return {
    isEdit,
    selectedLines,
    isSelected,
    areAllSelected,
    toggleLine: (line: CartLine) => toggle([line], isSelected(line)),
    toggleLines: (group: CartLine[]) =>
      toggle(isEdit.value ? group.filter((it) => !it.isInvalid) : group, areAllSelected(group)),
    clearSelection: () => void (selectedIds.value = new Set()),
    /** After leaving edit mode, only lines that can be bought stay selected. */
    toggleEditMode() {
      isEdit.value = !isEdit.value
      selectedIds.value = new Set(selectedLines.value.map(({ id }) => id))
    },
  }
}
