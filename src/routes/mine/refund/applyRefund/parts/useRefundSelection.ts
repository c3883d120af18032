import { computed, reactive } from 'vue'
import type { Order } from '@/types/order'
import { refundableLines, type RefundableLine } from './refundableGoods'

export function useRefundSelection(order: () => Order | undefined) {
  const selectionByKey = reactive(new Map<string, boolean>())
  const quantityByKey = reactive(new Map<string, number>())

  const lines = computed(() => {
    const currentOrder = order()
    return currentOrder ? refundableLines(currentOrder) : []
  })
  /** If only one line can be refunded, it is selected by default. */
  const isActive = ({ key }: RefundableLine) => selectionByKey.get(key) ?? lines.value.length === 1
  const refundQuantity = ({ key, limit }: RefundableLine) => Math.min(limit, quantityByKey.get(key) ?? 1)
  const isAll = computed(() => lines.value.every(isActive))

  function checkAll() {
    const shouldSelect = !isAll.value
    for (const { key } of lines.value) selectionByKey.set(key, shouldSelect)
  }

  return reactive({
    lines,
    selectedLines: computed(() =>
      lines.value.filter(isActive).map((it) => ({ ...it, refundQuantity: refundQuantity(it) })),
    ),
    isActive,
    refundQuantity,
    isAll,
    showAll: computed(() => lines.value.length > 1),
    checkProduct: (line: RefundableLine) => void selectionByKey.set(line.key, !isActive(line)),
    checkAll,
    setQuantity: ({ key }: RefundableLine, quantity: number) => void quantityByKey.set(key, quantity),
  })
}
