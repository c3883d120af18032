import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { order_detail, refund_of_order } from '@/types/endpoints'
import { RefundState } from '@/types/refund'

/** A sold order, and how its after-sales stand. */
export function useSoldOrder(id: string) {
  const order = useAnswer(() => call('GET', order_detail, { id }))
  const refund = useAnswer(() => call('GET', refund_of_order, { orderId: id }))

  async function load() {
    if (!(await order.load()) || !order.data) return
    const { state } = order.data
    if (state >= RefundState.asked && state <= RefundState.refunded) void refund.load()
  }
  return { order, refund, load }
}
