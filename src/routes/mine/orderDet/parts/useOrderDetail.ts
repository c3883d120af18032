import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { hasLeft } from '@/orders/orderPhases'
import { config_get, library_info, order_detail, order_parcels } from '@/types/endpoints'
import { DeliveryMode } from '@/types/shop'

/** An order with everything that its page tells of it. */
export function useOrderDetail(id: string) {
  const order = useAnswer(() => call('GET', order_detail, { id }))
  // At the first show the page draws its own shapes; later ones bring a page that is there up to date.
  const about = useAnswer(() => call('GET', config_get, undefined, order.data !== undefined))
  const parcels = useAnswer(() => call('POST', order_parcels, { id }), [])
  /** What was bought on behalf. */
  const entry = useAnswer(() => call('GET', library_info, { id: order.data?.recordLibraryId }))

  async function show() {
    void about.load()
    if (!(await order.load()) || !order.data) return
    const { mode, state, recordLibraryId } = order.data
    if (hasLeft(state) && Number(mode) !== DeliveryMode.pickup) void parcels.load()
    if (recordLibraryId) void entry.load()
  }

  return { order, about, parcels, entry, show }
}
