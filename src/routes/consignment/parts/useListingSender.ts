import { call, callAloud, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import type { Id } from '@/types/account'
import type { ListingDraft, ListingRow } from '@/types/consignment'
import { supplier_product_list, supplier_product_save, supplier_productupdateV2 } from '@/types/endpoints'
import { sendForm } from '@/utils/sendOnce'
import { loadOwn } from '@/utils/useReviewList'

/**
 * Sends a listing, new or changed. A change replaces the whole listing, so it can go out again. A new one must not be made
 * twice: after a lost answer it is looked for by its cover, whose address no other upload has, and the next try changes it.
 */
export function useListingSender(searchType: number, id?: Id) {
  let unanswered: ListingDraft | undefined

  async function find({ pic, title }: ListingDraft): Promise<Outcome<ListingRow | undefined>> {
    const form = { page: 1, limit: 20, searchType, searchTitle: title }
    const answer = await loadOwn((userId) => call('GET', supplier_product_list, { ...form, userId }))
    return answer.ok ? { ok: true, data: answer.data?.find((it) => it.pic === pic) } : answer
  }
  const replace = async (draft: ListingDraft, listing: Id) =>
    (await callAloud('POST', supplier_productupdateV2, { ...draft, id: listing })).ok

  return async function deliver(draft: ListingDraft): Promise<boolean> {
    if (id) return replace(draft, id)
    if (unanswered && JSON.stringify(unanswered) !== JSON.stringify(draft)) {
      const made = await find(unanswered)
      if (!made.ok) return msg('网络异常，暂时无法确认是否已提交，请稍后重试')
      if (made.data) return replace(draft, made.data.id)
    }
    unanswered = draft
    const answer = await sendForm(supplier_product_save, draft, draft.pic ?? '', async () => {
      const made = await find(draft)
      return made.ok ? Boolean(made.data) : undefined
    })
    return answer.ok
  }
}
