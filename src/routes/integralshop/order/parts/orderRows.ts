/** Cards and buttons for the orders in `order.vue`, a list with a single order type. */
import { isPointsOrder } from '@/orders/orderAmounts'
import { isInFulfilment } from '@/orders/orderPhases'
import { orderCard, type OrderCard } from '@/orders/orderCards'
import { OrderType } from '@/types/cart'
import type { ServerConfig } from '@/types/config'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode } from '@/types/shop'
import { isFlagOn } from '@/utils/config'
import { toCents, formatMoney } from '@/utils/money'

const { unpaid, shipped, completed } = OrderState

function amountsOf({ money, discountMoney }: Order) {
  const total = { label: '总金额', text: `￥${formatMoney(money)}` }
  return toCents(discountMoney) > 0 ? [total, { label: '优惠金额', text: `￥${formatMoney(discountMoney)}` }] : [total]
}

export function cardOf(order: Order): OrderCard {
  const { id, state, mode, orderType } = order
  const card = orderCard(order)
  return {
    ...card,
    heading: `编号：${id}`,
    badge: orderType === OrderType.overseas ? '海外购' : card.badge,
    showsPickupCode: mode === DeliveryMode.pickup && (state === unpaid || isInFulfilment(state)),
    amounts: isPointsOrder(order) ? card.amounts : amountsOf(order),
  }
}

const TYPES_WITH_AFTER_SALES: number[] = [OrderType.ordinary, OrderType.timely, OrderType.overseas, OrderType.points]

interface Button {
  name: 'refund' | 'cancel' | 'receive' | 'pay' | 'review'
  label: string
  isMain?: boolean
  isAvailable: (order: Order, serverConfig: ServerConfig) => boolean
}

const buttons: Button[] = [
  {
    name: 'refund',
    label: '申请售后',
    isAvailable: ({ state, orderType }, serverConfig) =>
      TYPES_WITH_AFTER_SALES.includes(orderType) &&
      isInFulfilment(state) &&
      state !== completed &&
      isFlagOn('isRefund', serverConfig),
  },
  { name: 'cancel', label: '取消订单', isAvailable: ({ state }) => state === unpaid },
  { name: 'receive', label: '确认收货', isMain: true, isAvailable: ({ state }) => state === shipped },
  { name: 'pay', label: '立即付款', isMain: true, isAvailable: ({ state }) => state === unpaid },
  {
    name: 'review',
    label: '立即评价',
    isMain: true,
    isAvailable: ({ state, isEvaluate }, serverConfig) =>
      state === completed && isEvaluate !== 1 && isFlagOn('is_open_comments', serverConfig),
  },
]

export const buttonsOf = (order: Order, serverConfig: ServerConfig) =>
  buttons.filter((it) => it.isAvailable(order, serverConfig))
