import { computed, shallowReactive } from 'vue'
import { useAnswer } from '@/kit/answer'
import { callOrNotify, type Outcome } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import { sendStep } from '@/sending/sendStep'
import type { CartLine } from '@/types/cart'
import { purchase_delete, purchase_quantity } from '@/types/endpoints'
import { DeliveryMode, OtcFlag, type Merchant } from '@/types/shop'

/**
 * Fills in the current store for lines without one. Overseas goods are delivered by mail only, whatever the line
 * contains.
 */
const inStore = (line: CartLine, store?: Merchant): CartLine => ({
  ...line,
  ...(!line.merchantId && { merchantId: store?.id, merchantName: store?.title }),
  ...(line.isOtc === OtcFlag.overseas && { deliverWay: JSON.stringify([DeliveryMode.mail]) }),
})

/**
 * Lines of one of the user's carts, with functions to change quantities and remove lines. `ask` loads the lines for the
 * current store.
 */
export function useCartLines(ask: (store?: Merchant) => Promise<Outcome<CartLine[]>>) {
  const cart = useAnswer(async () => {
    const store = getStorage('MERCHANT') || undefined
    const answer = await ask(store)
    return answer.ok ? { ok: true, data: answer.data?.map((it) => inStore(it, store)) } : answer
  }, [])
  /** Quantities set by the user that the loaded list doesn't contain yet, by line ID. */
  const chosen = shallowReactive(new Map<number, number>())
  const lines = computed(() =>
    (cart.data ?? []).map((it) => (chosen.has(it.id) ? { ...it, quantity: chosen.get(it.id)! } : it)),
  )
  /** Resolves after the last pending quantity change. Changes are sent one at a time, in the order of the taps. */
  let saving: Promise<void> = Promise.resolve()

  async function load() {
    const known = saving
    await known
    // If another change has started meanwhile, its own `load` call refreshes the list.
    if (known === saving && (await cart.load()) && known === saving) chosen.clear()
  }

  async function save(earlier: Promise<void>, fields: Pick<CartLine, 'id' | 'skuId' | 'quantity'>) {
    await earlier
    const { ok } = await callOrNotify('POST', purchase_quantity, fields, false)
    if (!ok) chosen.delete(fields.id)
  }

  function setQuantity({ id, skuId }: CartLine, quantity: number) {
    chosen.set(id, quantity)
    saving = save(saving, { id, skuId, quantity })
    void load()
  }

  async function remove(unwanted: CartLine[]) {
    const ids = unwanted.map((it) => it.id)
    const areGone = async () => ((await cart.load()) ? !cart.data?.some((it) => ids.includes(it.id)) : undefined)
    if (await sendStep(purchase_delete, { ids: ids.join(',') }, areGone))
      cart.data = cart.data?.filter((it) => !ids.includes(it.id))
  }

  return { cart, lines, load, setQuantity, remove, saved: () => saving }
}
