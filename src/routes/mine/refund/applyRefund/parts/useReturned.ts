import { computed, reactive } from 'vue'
import type { Order } from '@/types/order'
import { returnableLines, type Returnable } from './refundedGoods'

/** Selection of the products to refund, with their quantities. Also used for refunds without a return. */
export function useReturned(order: () => Order | undefined) {
  const selections = reactive(new Map<string, boolean>())
  const quantities = reactive(new Map<string, number>())

  const lines = computed(() => {
    const currentOrder = order()
    return currentOrder ? returnableLines(currentOrder) : []
  })
  /** A single line is selected by default. */
  const isActive = ({ key }: Returnable) => selections.get(key) ?? lines.value.length === 1
  const refundQuantity = ({ key, limit }: Returnable) => Math.min(limit, quantities.get(key) ?? 1)
  const isAll = computed(() => lines.value.every(isActive))

  function checkAll() {
    const isOn = !isAll.value
    for (const { key } of lines.value) selections.set(key, isOn)
  }

  return reactive({
    lines,
    chosen: computed(() => lines.value.filter(isActive).map((it) => ({ ...it, refundQuantity: refundQuantity(it) }))),
    isActive,
    refundQuantity,
    isAll,
    showAll: computed(() => lines.value.length > 1),
    checkProduct: (line: Returnable) => void selections.set(line.key, !isActive(line)),
    checkAll,
    count: ({ key }: Returnable, quantity: number) => void quantities.set(key, quantity),
  })
}
