import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { type ReloadableList, useRowRemoval } from '@/sending/rowRemoval'
import type { ListingRow } from '@/types/consignment'
import { supplier_product_update } from '@/types/endpoints'

const confirmation = { title: '温馨提示', content: '删除后将不能恢复，确认删除吗？', confirmText: '确认' }

/** Deletes a listing permanently after a confirmation. The endpoint expects the id of its product. */
export function useListingRemoval(list: ReloadableList<ListingRow>) {
  const { removeRow } = useRowRemoval(list)
  const deleteListing = ({ productId }: ListingRow) =>
    call('POST', supplier_product_update, { id: productId, isDeleted: 1 }, { showLoading: true })
  return async (row: ListingRow) => {
    if (await showConfirm(confirmation)) await removeRow(row, deleteListing, () => msg('已删除'))
  }
}
