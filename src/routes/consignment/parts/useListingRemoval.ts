import { ask } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { type OpenList, useTakeOut } from '@/sending/takeOut'
import type { ListingRow } from '@/types/consignment'
import { supplier_product_update } from '@/types/endpoints'

const question = { title: '温馨提示', content: '删除后将不能恢复，确认删除吗？', confirmText: '确认' }

/** Takes a listing out for good, after a question. Its product names it to the server. */
export function useListingRemoval(list: OpenList<ListingRow>) {
  const { takeOut } = useTakeOut(list)
  const discard = ({ productId }: ListingRow) =>
    call('POST', supplier_product_update, { id: productId, isDeleted: 1 }, true)
  return async (row: ListingRow) => {
    if (await ask(question)) await takeOut(row, discard, () => msg('已删除'))
  }
}
