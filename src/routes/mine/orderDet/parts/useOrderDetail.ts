import { type Answered, useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { hasLeft } from '@/orders/orderPhases'
import { library_info, order_detail, order_parcels } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { DeliveryMode } from '@/types/shop'
import { askConfig } from '@/utils/config'

/** An order with everything that its page tells of it. */
export function useOrderDetail(id: string) {
  // At the first show the page draws its own shapes; later ones bring a page that is there up to date.
  const order: Answered<Order> = useAnswer(() => call('GET', order_detail, { id }, order.data !== undefined))
  const about = useAnswer(askConfig)
  const parcels = useAnswer(() => call('POST', order_parcels, { id }), [])
  /** What was bought on behalf. */
  const entry = useAnswer(() => call('GET', library_info, { id: order.data?.recordLibraryId }))

  async function show() {
    void about.load()
    if (!(await order.load()) || !order.data) return
    const { mode, state, recordLibraryId } = order.data
    if (hasLeft(state) && mode !== DeliveryMode.pickup) void parcels.load()
    if (recordLibraryId) void entry.load()
  }

  return { order, about, parcels, entry, show }
}
