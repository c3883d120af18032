import { ref } from 'vue'
import type { Resource } from '@/kit/resource'
import { useFavourite, useAddToSmallShop } from '@/shop/goodsPage/goodsActions'
import { OrderType } from '@/types/cart'
import type { ProductDetail } from '@/types/shop'

export function useActions(product: Resource<ProductDetail>) {
  const isChoosing = ref(false)
  const isJoined = ref(false)

  const updateProduct = (changes: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...changes })

  const choose = () => void (isChoosing.value = true)

  const join = useAddToSmallShop(product, OrderType.ordinary, () => (isJoined.value = true))
  return { isChoosing, isJoined, updateProduct, choose, collect: useFavourite(product), join }
}
