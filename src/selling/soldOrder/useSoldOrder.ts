import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { hasAfterSalesRequest } from '@/orders/orderPhases'
import { order_detail, refund_of_order } from '@/types/endpoints'

/** An order as its sellers and stores see it, with its latest after-sales request, if there is one. */
export function useSoldOrder(id: string) {
  const order = useResource(() => call('GET', order_detail, { id }))
  const refund = useResource(() => call('GET', refund_of_order, { orderId: id }))

  async function load() {
    if (!(await order.load()) || !order.data) return
    const { state, orderRefundList = [] } = order.data
    if (hasAfterSalesRequest(state) || orderRefundList.length > 0) void refund.load()
  }
  return { order, refund, load }
}
