import { watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { ExamineState, ShelfState } from '@/types/consignment'
import { library_info, recordLibrary_versionPrice, shop_products } from '@/types/endpoints'

const PRODUCT_COUNT = 3

export function useVersion(id: string) {
  const version = useResource(() => call('GET', library_info, { id }))
  const prices = useResource(() => call('GET', recordLibrary_versionPrice, { id }), {})
  const products = useResource(
    () =>
      call('GET', shop_products, {
        page: 1,
        limit: PRODUCT_COUNT,
        isExamine: ExamineState.accepted,
        state: ShelfState.onSale,
        recordLibraryId: id,
      }),
    [],
  )

  async function loadPricesAndProducts() {
    if (await prices.load()) await products.load()
  }
  watch(() => version.data, loadPricesAndProducts, { once: true })
  return { version, prices, products, loadPricesAndProducts }
}
