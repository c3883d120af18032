import { computed, shallowRef, type Ref } from 'vue'
import { msg } from '@/kit/notices'
import type { CartLine } from '@/types/cart'
import { groupLines, tickToBuy, tickToRemove, type Tap, type Ticked } from './selection'

/** Delivery methods of the selected items by item id. Module state, so that the selection survives leaving the page. */
const remembered = shallowRef<ReadonlyMap<number, string | undefined>>(new Map())

/** Selection in the cart: items to buy, or items to remove while `isEdit` is set. */
export function useTicks(lines: Ref<CartLine[]>, isEdit: Ref<boolean>) {
  const pageList = computed(() => groupLines(lines.value))
  const all = computed(() => pageList.value.flatMap((it) => it.list))
  const isTicked = (line: CartLine) =>
    remembered.value.has(line.id) &&
    remembered.value.get(line.id) === line.deliverWay &&
    (isEdit.value || !line.isInvalid)
  const ticked = computed(() => all.value.filter(isTicked))
  const isAll = computed(() => all.value.length > 0 && all.value.every(isTicked))

  const remember = (chosen: CartLine[]) => void (remembered.value = new Map(chosen.map((it) => [it.id, it.deliverWay])))

  function ticksAfter(tap: Tap): Ticked {
    if (tap.lines.every(isTicked)) return { lines: ticked.value.filter((it) => !tap.lines.includes(it)) }
    return isEdit.value ? tickToRemove(tap, ticked.value) : tickToBuy(tap, ticked.value, pageList.value)
  }

  function checkProduct(tap: Tap) {
    const { lines: chosen, refusal } = ticksAfter(tap)
    remember(chosen)
    msg(refusal)
  }

  /** Toggles edit mode. Leaving it clears the selection, as those items were selected for removal. */
  function edit() {
    isEdit.value = !isEdit.value
    if (!isEdit.value) remember([])
  }

  return {
    pageList,
    ticked,
    isTicked,
    isAll,
    checkProduct,
    checkAll: () => checkProduct({ on: 'all', lines: all.value }),
    edit,
  }
}
