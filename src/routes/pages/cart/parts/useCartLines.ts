import { computed, shallowReactive, type Ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call, callAloud } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import { PurchaseType, type CartLine } from '@/types/cart'
import { purchase_delete, purchase_list, purchase_quantity } from '@/types/endpoints'
import { DeliveryMode, type Merchant } from '@/types/shop'
import { isOverseas } from './settlement'

/** Goods without a store come from the current one, and goods from abroad come by mail, whatever else they offer. */
const inStore = (line: CartLine, store?: Merchant): CartLine => ({
  ...line,
  ...(!line.merchantId && { merchantId: store?.id, merchantName: store?.title }),
  ...(isOverseas(line) && { deliverWay: JSON.stringify([DeliveryMode.mail]) }),
})

/** What lies in the user's cart, and how much of it. */
export function useCartLines(isPoints: Ref<boolean>) {
  const cart = useAnswer(async () => {
    const store = getStorage('MERCHANT') || undefined
    const purchaseType = isPoints.value ? PurchaseType.pointsCart : PurchaseType.cart
    const answer = await call('GET', purchase_list, { purchaseType, merchantId: store?.id })
    if (!answer.ok) return answer
    const lines = answer.data?.filter((it) => !isPoints.value || Number(it.productType) === purchaseType)
    return { ok: true, data: lines?.map((it) => inStore(it, store)) }
  }, [])
  /** Quantities that the user has chosen, by line, until the server's list has them. */
  const chosen = shallowReactive(new Map<number, number>())
  const lines = computed(() =>
    (cart.data ?? []).map((it) => (chosen.has(it.id) ? { ...it, quantity: chosen.get(it.id)! } : it)),
  )
  /** Settles with the last change that is under way. They go out one after the other, in the order of the taps. */
  let saving: Promise<void> = Promise.resolve()

  async function getList() {
    const known = saving
    await known
    // After a later change the list is asked for once more.
    if (known === saving && (await cart.load()) && known === saving) chosen.clear()
  }

  async function save(earlier: Promise<void>, fields: Pick<CartLine, 'id' | 'skuId' | 'quantity'>) {
    await earlier
    const { ok } = await callAloud('POST', purchase_quantity, fields, false)
    if (!ok) chosen.delete(fields.id)
  }

  function adjustmentQuantity({ id, skuId }: CartLine, quantity: number) {
    chosen.set(id, quantity)
    saving = save(saving, { id, skuId, quantity })
    void getList()
  }

  async function remove(unwanted: CartLine[]) {
    const ids = unwanted.map((it) => it.id)
    const { ok } = await callAloud('POST', purchase_delete, { ids: ids.join(',') })
    if (ok) cart.data = cart.data?.filter((it) => !ids.includes(it.id))
  }

  return { cart, lines, getList, adjustmentQuantity, remove, saved: () => saving }
}
