import { computed, reactive } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import { call, callOrNotify } from '@/kit/http'
import type { Id } from '@/types/account'
import type { StoredListing } from '@/types/consignment'
import { supplier_product_info } from '@/types/endpoints'

export type RequiredData = Pick<Resource<object>, 'data' | 'failureReason' | 'load'>

const stockOf = (listing?: StoredListing) => listing?.skuList?.[0]?.stock

/** Loads the data with which a listing form starts: the listing to edit, if any, and whatever else the form needs. */
export function useStoredListing(id?: Id, requiredData?: RequiredData) {
  const stored = useResource<StoredListing>(async () =>
    id ? call('GET', supplier_product_info, { id }) : { ok: true, data: undefined },
  )
  const load = () => Promise.all([requiredData?.data || requiredData?.load(), stored.data || stored.load()])

  /** Returns the listing with its current stock, as items may have been sold meanwhile. */
  async function fetchCurrentListing(): Promise<StoredListing | undefined> {
    const listingBefore = stored.data
    if (!id || !listingBefore) return undefined
    const response = await callOrNotify('GET', supplier_product_info, { id })
    return response.ok
      ? { ...listingBefore, skuList: [{ ...listingBefore.skuList?.[0], stock: stockOf(response.data) }] }
      : undefined
  }

  return reactive({
    listing: computed(() => stored.data),
    isComplete: computed(
      () => (!requiredData || requiredData.data !== undefined) && (id ? stored.data !== undefined : stored.hasLoaded),
    ),
    failureReason: computed(() => requiredData?.failureReason ?? (id ? stored.failureReason : undefined)),
    load,
    fetchCurrentListing,
  })
}
