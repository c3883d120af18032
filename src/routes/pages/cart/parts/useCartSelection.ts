import { computed, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/toasts'
import type { CartLine } from '@/types/cart'
import { groupLines, selectToBuy, selectToRemove, type Tap, type SelectionResult } from './selection'

/**
 * Delivery methods of the selected items, by item id. An item is deselected when its delivery methods change. Module
 * state, so that the selection survives leaving the page.
 */
const selectedDeliveryWays = shallowRef<ReadonlyMap<number, string | undefined>>(new Map())

/** Selection in the cart: items to buy or, in edit mode, items to remove. */
export function useCartSelection(lines: Ref<CartLine[]>, isEdit: Ref<boolean>) {
  const pageList = computed(() => groupLines(lines.value))
  const allLines = computed(() => pageList.value.flatMap((it) => it.lines))
  const isSelected = (line: CartLine) =>
    selectedDeliveryWays.value.has(line.id) &&
    selectedDeliveryWays.value.get(line.id) === line.deliverWay &&
    (isEdit.value || !line.isInvalid)
  const selectedLines = computed(() => allLines.value.filter(isSelected))
  const isAll = computed(() => allLines.value.length > 0 && allLines.value.every(isSelected))

  function saveSelection(newSelection: CartLine[]) {
    selectedDeliveryWays.value = new Map(newSelection.map((it) => [it.id, it.deliverWay]))
  }

  function selectionAfter(tap: Tap): SelectionResult {
    if (tap.lines.every(isSelected)) return { lines: selectedLines.value.filter((it) => !tap.lines.includes(it)) }
    return isEdit.value
      ? selectToRemove(tap, selectedLines.value)
      : selectToBuy(tap, selectedLines.value, pageList.value)
  }

  /** Selects the tapped items, or deselects them if all of them are selected. */
  function checkProduct(tap: Tap) {
    const { lines: newSelection, refusal } = selectionAfter(tap)
    saveSelection(newSelection)
    msg(refusal)
  }

  /** Leaving edit mode clears the selection, as those items were selected for removal. */
  function toggleEditing() {
    isEdit.value = !isEdit.value
    if (!isEdit.value) saveSelection([])
  }

  return {
    pageList,
    selectedLines,
    isSelected,
    isAll,
    checkProduct,
    checkAll: () => checkProduct({ target: 'all', lines: allLines.value }),
    toggleEditing,
  }
}
