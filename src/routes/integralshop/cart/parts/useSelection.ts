import { computed, ref, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/notices'
import { unavailableMessages } from '@/shop/cart/unavailableMessages'
import type { CartLine } from '@/types/cart'

/** Selected lines of the points cart, for checkout or, in edit mode, for deletion. */
export function useSelection(lines: Ref<CartLine[]>) {
  const isEdit = ref(false)
  const selectedIds = shallowRef<ReadonlySet<number>>(new Set())

  /** Lines that can't be bought can be selected only in edit mode. */
  const isTicked = (line: CartLine) => selectedIds.value.has(line.id) && (isEdit.value || !unavailableMessages(line))
  const ticked = computed(() => lines.value.filter(isTicked))
  /**
   * "Select all" skips delisted lines in edit mode, so they are ignored here: otherwise a second tap couldn't deselect
   * the others.
   */
  const areTicked = (group: CartLine[]) =>
    group.some(isTicked) && group.every((line) => isTicked(line) || (isEdit.value && line.isInvalid))

  function toggle(group: CartLine[], isSelected: boolean) {
    const refusal = isEdit.value || isSelected ? undefined : group.map(unavailableMessages).find(Boolean)
    if (refusal) return void msg(refusal.selectMessage)
    const ids = group.map(({ id }) => id)
    selectedIds.value = new Set([
      ...ticked.value.map(({ id }) => id).filter((id) => !ids.includes(id)),
      ...(isSelected ? [] : ids),
    ])
  }

  return {
    isEdit,
    ticked,
    isTicked,
    areTicked,
    tickLine: (line: CartLine) => toggle([line], isTicked(line)),
    tickAll: (group: CartLine[]) =>
      toggle(isEdit.value ? group.filter((it) => !it.isInvalid) : group, areTicked(group)),
    clear: () => void (selectedIds.value = new Set()),
    /** Toggles edit mode. Selected lines that can be bought stay selected. */
    edit() {
      isEdit.value = !isEdit.value
      selectedIds.value = new Set(ticked.value.map(({ id }) => id))
    },
  }
}
