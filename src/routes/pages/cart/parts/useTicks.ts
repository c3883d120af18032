import { computed, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/toasts'
import type { CartLine } from '@/types/cart'
import { groupLines, selectToBuy, selectToRemove, type Tap, type SelectionResult } from './selection'

/** Delivery methods of the selected items by item id. Module state, so that the selection survives leaving the page. */
const selectedDeliveryWays = shallowRef<ReadonlyMap<number, string | undefined>>(new Map())

/** Selection in the cart: items to buy, or items to remove while `isEdit` is set. */
export function useTicks(lines: Ref<CartLine[]>, isEdit: Ref<boolean>) {
  const pageList = computed(() => groupLines(lines.value))
  const allLines = computed(() => pageList.value.flatMap((it) => it.list))
  const isTicked = (line: CartLine) =>
    selectedDeliveryWays.value.has(line.id) &&
    selectedDeliveryWays.value.get(line.id) === line.deliverWay &&
    (isEdit.value || !line.isInvalid)
  const tickedLines = computed(() => allLines.value.filter(isTicked))
  const isAll = computed(() => allLines.value.length > 0 && allLines.value.every(isTicked))

  const saveSelection = (selectedLines: CartLine[]) =>
    void (selectedDeliveryWays.value = new Map(selectedLines.map((it) => [it.id, it.deliverWay])))

  function selectionAfter(tap: Tap): SelectionResult {
    if (tap.lines.every(isTicked)) return { lines: tickedLines.value.filter((it) => !tap.lines.includes(it)) }
    return isEdit.value ? selectToRemove(tap, tickedLines.value) : selectToBuy(tap, tickedLines.value, pageList.value)
  }

  function select(tap: Tap) {
    const { lines: selectedLines, refusal } = selectionAfter(tap)
    saveSelection(selectedLines)
    msg(refusal)
  }

  /** Toggles edit mode. Leaving it clears the selection, as those items were selected for removal. */
  function toggleEdit() {
    isEdit.value = !isEdit.value
    if (!isEdit.value) saveSelection([])
  }

  return {
    pageList,
    tickedLines,
    isTicked,
    isAll,
    select,
    checkAll: () => select({ target: 'all', lines: allLines.value }),
    toggleEdit,
  }
}
