import { showConfirm, showAlert } from '@/kit/dialogs'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage } from '@/kit/pages'
import { cancelOrder, receiveOrder, sharedActions } from '@/orders/orderActions'
import { amountDue } from '@/orders/orderAmounts'
import { useOrderPayment } from '@/orders/orderPayment'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import { appraisal_deliver_agree, appraisal_deliver_refuse } from '@/types/endpoints'
import { OrderState, type Order } from '@/types/order'
import { OtcFlag } from '@/types/shop'
import { orderCard, type OrderCard } from '@/orders/orderCards'
import type { OrderList } from '@/orders/orderSections'

export function useListActions({
  pageList,
  shownQuery,
  refresh,
}: Pick<OrderList, 'pageList' | 'shownQuery' | 'refresh'>) {
  /** Copies of the orders being paid. When the payment result arrives, the list may no longer contain them. */
  const ordersBeingPaid = new Map<Id, Order>()
  const payment = useOrderPayment((id) => {
    const order = ordersBeingPaid.get(id)
    return { amountDue: order && amountDue(order), isRx: order?.isOtc === OtcFlag.prescription }
  }, refresh)

  const updateCard = (card: OrderCard) =>
    void (pageList.value = pageList.value.map((it) => (it.id === card.id ? card : it)))
  /** Updates the order's row immediately, because reloading the list may take longer. */
  function updateOrderState(order: Order, state: number, stateName: string) {
    updateCard(orderCard({ ...order, state, stateName }))
    void refresh()
  }

  const respondToAppraisal = oneAtATime(async (card: OrderCard, endpoint: Endpoint<null>, successMessage: string) => {
    const queryBefore = shownQuery.value
    /**
     * Whether the server has the buyer's decision: the row then has no buttons. Undefined if the list failed to load,
     * or if the user has switched to another tab.
     */
    async function findOnServer() {
      if (!(await refresh()) || shownQuery.value !== queryBefore) return undefined
      return !pageList.value.some((it) => it.id === card.id && it.needsAppraisalDecision)
    }
    const outcome = await sendForm(endpoint, { id: card.id }, { key: `${card.id}`, findOnServer })
    if (!outcome.ok) {
      // The server refuses decisions on outdated rows. After other failures, `findOnServer` has already reloaded the list,
      // and an error message from another reload could replace the one that the user is reading.
      if (outcome.reason === 'refused') void refresh()
      return
    }
    await showAlert(successMessage, '我知道了')
    updateCard({ ...card, needsAppraisalDecision: false })
  })

  return {
    actions: {
      ...sharedActions,
      async cancel(order: Order) {
        const isCancelled = await payment.cancelUnpaid(order.id, (warning) => cancelOrder(order.id, refresh, warning))
        if (isCancelled) updateOrderState(order, OrderState.cancelled, '订单取消')
      },
      async receive(order: Order) {
        if (await receiveOrder(order.id, refresh)) updateOrderState(order, OrderState.completed, '订单完成')
      },
      pay(order: Order) {
        ordersBeingPaid.set(order.id, order)
        void payment.pay(order.id)
      },
      review: ({ id }: Order) => openPage('mine/comments/comments', { id }),
      showReview: ({ id }: Order) => openPage('mine/commentsDet/index', { id }),
    },
    async acceptAppraisal(card: OrderCard) {
      const content =
        '订单内部分商品经鉴定后可能存在一些问题，请认真查看鉴定结果，如能接受，点击确定之后，商品会继续发货'
      if (await showConfirm({ content }))
        await respondToAppraisal(card, appraisal_deliver_agree, '您已同意继续发货，可在我的订单里面查看商品发货信息')
    },
    refuseAppraisal: (card: OrderCard) =>
      respondToAppraisal(card, appraisal_deliver_refuse, '您已拒绝该商品继续发货，等待卖家审核退款'),
  }
}
