import { type Resource, useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { hasShipped } from '@/orders/orderPhases'
import { library_info, order_detail, order_parcels } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { DeliveryMode } from '@/types/shop'
import { fetchConfig } from '@/utils/config'

export function useOrderDetail(id: string) {
  // Shows the loading indicator only on reloads, because the first load has a skeleton.
  const order: Resource<Order> = useResource(() =>
    call('GET', order_detail, { id }, { showLoading: order.data !== undefined }),
  )
  const serverConfig = useResource(fetchConfig)
  const parcels = useResource(() => call('POST', order_parcels, { id }), [])
  /** Catalogue entry of a record that the operator buys on behalf of the user. */
  const catalogueEntry = useResource(() => call('GET', library_info, { id: order.data?.recordLibraryId }))

  async function load() {
    void serverConfig.load()
    if (!(await order.load()) || !order.data) return
    const { mode, state, recordLibraryId } = order.data
    if (hasShipped(state) && mode !== DeliveryMode.pickup) void parcels.load()
    if (recordLibraryId) void catalogueEntry.load()
  }

  return { order, serverConfig, parcels, catalogueEntry, load }
}
