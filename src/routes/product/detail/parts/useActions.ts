import { ref } from 'vue'
import type { Resource } from '@/kit/resource'
import { useFavourite, useAddToSmallShop } from '@/shop/goodsPage/goodsActions'
import { OrderType } from '@/types/cart'
import type { ProductDetail } from '@/types/shop'

export function useActions(product: Resource<ProductDetail>) {
  const isVariantSheetOpen = ref(false)
  const isAddedSheetOpen = ref(false)

  const updateProduct = (changes: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...changes })

  const openVariants = () => void (isVariantSheetOpen.value = true)

  const addToSmallShop = useAddToSmallShop(product, OrderType.ordinary, () => (isAddedSheetOpen.value = true))
  return {
    isVariantSheetOpen,
    isAddedSheetOpen,
    updateProduct,
    openVariants,
    toggleFavourite: useFavourite(product),
    addToSmallShop,
  }
}
