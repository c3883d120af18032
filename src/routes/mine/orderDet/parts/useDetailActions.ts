import { ref } from 'vue'
import type { Answered } from '@/kit/answer'
import { useFormBelow } from '@/kit/formBelow'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, reLaunchTo, usePage } from '@/kit/pages'
import { cancelOrder, deleteOrder, receiveOrder, usualActions } from '@/orders/orderActions'
import { leftToPay } from '@/orders/orderAmounts'
import { showPaid, showUnsure } from '@/orders/orderPayment'
import { OrderState, type Order, type OrderListHolder } from '@/types/order'
import { OtcFlag } from '@/types/shop'
import { contactService } from '@/utils/customerService'
import { payOrder } from '@/utils/payment'

/** What the buttons at the foot of an order do. */
export function useDetailActions(order: Answered<Order>) {
  const { leave } = usePage()
  const { form: list, writeBackToPrevPage } = useFormBelow<OrderListHolder>('pageList')
  /** After-sales are no longer open to the order by themselves: customer service has to help. */
  const popShow = ref(false)

  // Of a payment at the cashier nothing is heard here; the order shows its new state when the buyer comes back.
  const pay = oneAtATime(async (paid: Order) => {
    const { id } = paid
    const isRx = Number(paid.isOtc) === OtcFlag.prescription
    await payOrder(id, (isSuccess) => {
      if (isSuccess) showPaid(id, isRx)
      else if (isSuccess === false) msg('支付失败')
      else showUnsure(id, leftToPay(paid), isRx)
    })
  })

  const actions = {
    ...usualActions,
    pay,
    contact: contactService,
    shop: () => reLaunchTo('pages/mall/index'),
    team: ({ groupId, merchantId }: Order) => openPage('activity/group/ptDetail/ptDetail', { id: groupId, merchantId }),
    refund({ id, isRefundStock }: Order) {
      if (Number(isRefundStock) === 1) openPage('mine/refund/refundType/refundType', { id })
      else popShow.value = true
    },
    async cancel({ id }: Order) {
      if ((await cancelOrder(id)) && order.data)
        order.data = { ...order.data, state: OrderState.cancelled, stateName: '订单取消' }
    },
    async receive({ id }: Order) {
      if (await receiveOrder(id)) leave()
    },
    async delete({ id }: Order) {
      if (await deleteOrder(id))
        writeBackToPrevPage({ pageList: list?.pageList?.filter((it) => String(it.id) !== String(id)) })
    },
  }
  return { actions, popShow }
}
