import { computed, shallowReactive } from 'vue'
import { useResource } from '@/kit/resource'
import { callOrNotify, type Outcome } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import { sendIrreversible } from '@/sending/sendIrreversible'
import type { CartLine } from '@/types/cart'
import { purchase_delete, purchase_quantity } from '@/types/endpoints'
import { DeliveryMode, OtcFlag, type Merchant } from '@/types/shop'

/** Corrects a loaded line: lines without a store get the current one, and overseas goods are delivered by mail only. */
const correctedLine = (line: CartLine, store?: Merchant): CartLine => ({
  ...line,
  ...(!line.merchantId && { merchantId: store?.id, merchantName: store?.title }),
  ...(line.isOtc === OtcFlag.overseas && { deliverWay: JSON.stringify([DeliveryMode.mail]) }),
})

/** Lines of one of the user's carts. `fetchLines` loads them for the current store. */
export function useCartLines(fetchLines: (store?: Merchant) => Promise<Outcome<CartLine[]>>) {
  const cart = useResource(async () => {
    const store = getStorage('MERCHANT') || undefined
    const response = await fetchLines(store)
    return response.ok ? { ok: true, data: response.data?.map((it) => correctedLine(it, store)) } : response
  }, [])
  /** Quantities set by the user that the loaded list doesn't contain yet, by line ID. */
  const changedQuantities = shallowReactive(new Map<number, number>())
  const lines = computed(() =>
    (cart.data ?? []).map((it) =>
      changedQuantities.has(it.id) ? { ...it, quantity: changedQuantities.get(it.id)! } : it,
    ),
  )
  /** Resolves after the last pending quantity change. Changes are sent one at a time, in the order of the taps. */
  let latestSave: Promise<void> = Promise.resolve()

  async function load() {
    const awaitedSave = latestSave
    await awaitedSave
    // If another change has started meanwhile, its own `load` call refreshes the list.
    if (awaitedSave === latestSave && (await cart.load()) && awaitedSave === latestSave) changedQuantities.clear()
  }

  async function save(previousSave: Promise<void>, fields: Pick<CartLine, 'id' | 'skuId' | 'quantity'>) {
    await previousSave
    const { ok } = await callOrNotify('POST', purchase_quantity, fields, { showLoading: false })
    if (!ok) changedQuantities.delete(fields.id)
  }

  function setQuantity({ id, skuId }: CartLine, quantity: number) {
    changedQuantities.set(id, quantity)
    latestSave = save(latestSave, { id, skuId, quantity })
    void load()
  }

  async function remove(removedLines: CartLine[]) {
    const ids = removedLines.map((it) => it.id)
    const hasServerRemovedThem = async () =>
      (await cart.load()) ? !cart.data?.some((it) => ids.includes(it.id)) : undefined
    if (await sendIrreversible(purchase_delete, { ids: ids.join(',') }, hasServerRemovedThem))
      cart.data = cart.data?.filter((it) => !ids.includes(it.id))
  }

  return { cart, lines, load, setQuantity, remove, waitForSaves: () => latestSave }
}
