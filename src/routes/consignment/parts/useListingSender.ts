import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { loadUserData } from '@/kit/userData'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { ListingDraft, ListingRow } from '@/types/consignment'
import { supplier_product_list, supplier_product_save, supplier_productupdateV2 } from '@/types/endpoints'

/**
 * Submits a new or edited listing. An edit replaces the whole listing, so it can be repeated safely. After a dropped
 * response, a new listing is looked up by its cover picture, whose URL is unique. `searchType` is one of `ListingKind`.
 */
export function useListingSender(searchType: number, id?: Id) {
  const { page } = usePage()

  /** Returns false if the server doesn't have the listing, and undefined if that can't be determined. */
  async function findListing({ pic, title }: ListingDraft): Promise<ListingRow | false | undefined> {
    const searchFields = { page: 1, limit: 20, searchType, searchTitle: title }
    const response = await loadUserData((userId) => call('GET', supplier_product_list, { ...searchFields, userId }))
    return response.ok ? (response.data?.find((it) => it.pic === pic) ?? false) : undefined
  }

  return async function submitListing(draft: ListingDraft): Promise<boolean> {
    if (id) {
      const fields = { id, ...draft }
      const updateResponse = await sendForm(supplier_productupdateV2, fields, { page, findOnServer: async () => false })
      return updateResponse.ok
    }
    const response = await sendForm(supplier_product_save, draft, {
      page,
      findOnServer: () => findListing(draft),
      updateExisting: (listing) => call('POST', supplier_productupdateV2, { ...draft, id: listing.id }),
    })
    return response.ok
  }
}
