import { computed, reactive } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import { call, callOrNotify } from '@/kit/http'
import type { Id } from '@/types/account'
import type { StoredListing } from '@/types/consignment'
import { supplier_product_info } from '@/types/endpoints'

export type RequiredData = Pick<Resource<object>, 'data' | 'failureReason' | 'load'>

const stockOf = (listing?: StoredListing) => listing?.skuList?.[0]?.stock

/** Loads the data that a listing form needs before it can be shown: the listing to edit, if any, and `requiredData`. */
export function useStoredListing(id?: Id, requiredData?: RequiredData) {
  const storedListing = useResource<StoredListing>(async () =>
    id ? call('GET', supplier_product_info, { id }) : { ok: true, data: undefined },
  )
  const load = () =>
    Promise.all([requiredData?.data || requiredData?.load(), storedListing.data || storedListing.load()])

  /** Returns the loaded listing with its current stock, as copies may have been sold in the meantime. */
  async function fetchCurrentListing(): Promise<StoredListing | undefined> {
    const loadedListing = storedListing.data
    if (!id || !loadedListing) return undefined
    const response = await callOrNotify('GET', supplier_product_info, { id })
    return response.ok
      ? { ...loadedListing, skuList: [{ ...loadedListing.skuList?.[0], stock: stockOf(response.data) }] }
      : undefined
  }

  return reactive({
    listing: computed(() => storedListing.data),
    isComplete: computed(
      () =>
        (!requiredData || requiredData.data !== undefined) &&
        (id ? storedListing.data !== undefined : storedListing.hasLoaded),
    ),
    failureReason: computed(() => requiredData?.failureReason ?? (id ? storedListing.failureReason : undefined)),
    load,
    fetchCurrentListing,
  })
}
