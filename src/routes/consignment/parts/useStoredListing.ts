import { computed, reactive } from 'vue'
import { useAnswer, type Answered } from '@/kit/answer'
import { call, callOrNotify } from '@/kit/http'
import type { Id } from '@/types/account'
import type { StoredListing } from '@/types/consignment'
import { supplier_product_info } from '@/types/endpoints'

export type Needed = Pick<Answered<object>, 'data' | 'missing' | 'load'>

const stockOf = (listing?: StoredListing) => listing?.skuList?.[0]?.stock

/** Loads the data with which a listing form starts: the listing to edit, if any, and whatever else the form needs. */
export function useStoredListing(id?: Id, needed?: Needed) {
  const stored = useAnswer<StoredListing>(async () =>
    id ? call('GET', supplier_product_info, { id }) : { ok: true, data: undefined },
  )
  const load = () => Promise.all([needed?.data || needed?.load(), stored.data || stored.load()])

  /** Returns the listing with its current stock, as items may have been sold meanwhile. */
  async function current(): Promise<StoredListing | undefined> {
    const before = stored.data
    if (!id || !before) return undefined
    const now = await callOrNotify('GET', supplier_product_info, { id })
    return now.ok ? { ...before, skuList: [{ ...before.skuList?.[0], stock: stockOf(now.data) }] } : undefined
  }

  return reactive({
    listing: computed(() => stored.data),
    isComplete: computed(
      () => (!needed || needed.data !== undefined) && (id ? stored.data !== undefined : stored.isKnown),
    ),
    missing: computed(() => needed?.missing ?? (id ? stored.missing : undefined)),
    load,
    current,
  })
}
