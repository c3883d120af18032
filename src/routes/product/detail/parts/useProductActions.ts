import { ref } from 'vue'
import type { Resource } from '@/kit/resource'
import { useFavourite, useAddToSmallShop } from '@/shop/goodsPage/goodsActions'
import { OrderType } from '@/types/cart'
import type { ProductDetail } from '@/types/shop'

export function useProductActions(product: Resource<ProductDetail>) {
  const isVariantSheetOpen = ref(false)
  const isAddedToShopSheetOpen = ref(false)

  /** Changes the displayed product without a request. */
  const updateProduct = (changes: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...changes })

  const openVariantSheet = () => void (isVariantSheetOpen.value = true)

  const addToSmallShop = useAddToSmallShop(product, OrderType.ordinary, () => (isAddedToShopSheetOpen.value = true))
  return {
    isVariantSheetOpen,
    isAddedToShopSheetOpen,
    updateProduct,
    openVariantSheet,
    toggleFavourite: useFavourite(product),
    addToSmallShop,
  }
}
