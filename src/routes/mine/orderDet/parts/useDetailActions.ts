import { ref } from 'vue'
import type { Resource } from '@/kit/resource'
import { useFormBelow } from '@/kit/formBelow'
import { openPage, reLaunchTo, usePage } from '@/kit/pages'
import { cancelOrder, deleteBoughtOrder, receiveOrder, sharedActions } from '@/orders/orderActions'
import { amountDue } from '@/orders/orderAmounts'
import { useOrderPayment } from '@/orders/orderPayment'
import { OrderState, type Order, type OrderListHolder } from '@/types/order'
import { OtcFlag } from '@/types/shop'
import { openCustomerService } from '@/utils/customerService'

export function useDetailActions(order: Resource<Order>) {
  const { leave } = usePage()
  const { form: orderList, writeBackToPrevPage } = useFormBelow<OrderListHolder>('pageList')
  /** Whether the sheet for orders that don't allow after-sales requests is open. */
  const popShow = ref(false)

  const payment = useOrderPayment(
    () => ({ amountDue: order.data && amountDue(order.data), isRx: order.data?.isOtc === OtcFlag.prescription }),
    () => void order.load(),
  )

  const actions = {
    ...sharedActions,
    pay: ({ id }: Order) => payment.pay(id),
    contact: openCustomerService,
    shop: () => reLaunchTo('pages/mall/index'),
    team: ({ groupId, merchantId }: Order) => openPage('activity/group/ptDetail/ptDetail', { id: groupId, merchantId }),
    refund({ id, isRefundStock }: Order) {
      if (isRefundStock === 1) openPage('mine/refund/refundType/refundType', { id })
      else popShow.value = true
    },
    async cancel({ id }: Order) {
      const isCancelled = await payment.cancelUnpaid(id, (warning) => cancelOrder(id, order.load, warning))
      if (isCancelled && order.data) order.data = { ...order.data, state: OrderState.cancelled, stateName: '订单取消' }
    },
    async receive({ id }: Order) {
      if (await receiveOrder(id, order.load)) leave()
    },
    async delete({ id }: Order) {
      if (!(await deleteBoughtOrder(id, order.load))) return
      // Goes back and, if the page below is the order list, removes the order from it.
      writeBackToPrevPage({ pageList: orderList?.pageList?.filter((it) => String(it.id) !== String(id)) })
    },
  }
  return { actions, popShow }
}
