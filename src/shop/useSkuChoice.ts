import { computed, reactive, ref, shallowRef } from 'vue'
import { callAloud } from '@/kit/http'
import type { Fields } from '@/types/endpoint'
import { msg } from '@/kit/notices'
import type { Id } from '@/types/account'
import { product_sku_params, product_skus } from '@/types/endpoints'
import type { Product, Sku, SkuParam } from '@/types/shop'
import { choiceOf, firstChoice, skuOf, withSku, type Choice } from './skuChoice'

/**
 * The SKUs of a product, and the one that the user chooses among them; `onPick` hears of each that can be bought. The
 * limits of an activity hold for what is on offer there only, those of `usual` for all other SKUs.
 */
export function useSkuChoice<Goods extends Product>(
  product: Goods,
  activityId: Id | undefined,
  onPick: (picked: Goods) => void,
  usual: Product = product,
) {
  const skus = shallowRef<Sku[]>([])
  const groups = shallowRef<SkuParam[]>([])
  const choice = ref<Choice>({})
  /** What the choice means; it may be sold out. */
  const sku = shallowRef<Sku>()
  /** The product with the prices of the last SKU that could be bought. */
  const picked = shallowRef({ ...product, actId: activityId })
  const quantity = ref(1)
  const stock = computed(() => (skus.value.length > 0 ? (sku.value?.stock ?? 0) : picked.value.stock))

  function take(found?: Sku) {
    sku.value = found
    if (!found || found.stock < 1) return void msg('库存不足')
    quantity.value = Math.min(quantity.value, found.stock)
    const { stock: all, payQuantity, maxBuy, isOfficial } = found.apId ? product : usual
    picked.value = withSku({ ...product, stock: all, payQuantity, maxBuy, isOfficial }, found, activityId)
    onPick(picked.value)
  }

  function choose(group: Id, value: string) {
    choice.value = { ...choice.value, [group]: value }
    take(skuOf(skus.value, choice.value))
  }

  /** False when there is nothing to choose from; the user knows why. */
  async function load(fields: Fields): Promise<boolean> {
    const [list, params] = await Promise.all([
      callAloud('GET', product_skus, fields),
      callAloud('GET', product_sku_params, fields),
    ])
    if (!list.ok || !params.ok) return false
    skus.value = list.data ?? []
    groups.value = params.data ?? []
    const first = firstChoice(skus.value, product.skuId, activityId)
    if (first) {
      choice.value = choiceOf(first)
      take(first)
    }
    return true
  }

  return reactive({ groups, choice, sku, picked, quantity, stock, choose, load })
}
