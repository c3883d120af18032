/** Cards and buttons in the order list of a single order type. */
import { isPointsOrder } from '@/orders/orderAmounts'
import { isInFulfilment } from '@/orders/orderPhases'
import { orderCard, type OrderCard } from '@/orders/orderCards'
import { OrderType } from '@/types/cart'
import type { ServerConfig } from '@/types/config'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode } from '@/types/shop'
import { isFlagOn } from '@/utils/config'
import { cents, money } from '@/utils/money'

const { unpaid, shipped, completed } = OrderState

function sumsOf({ money: goods, discountMoney }: Order) {
  const total = { label: '总金额', text: `￥${money(goods)}` }
  return cents(discountMoney) > 0 ? [total, { label: '优惠金额', text: `￥${money(discountMoney)}` }] : [total]
}

export function cardOf(order: Order): OrderCard {
  const { id, state, mode, orderType } = order
  const card = orderCard(order)
  return {
    ...card,
    heading: `编号：${id}`,
    badge: orderType === OrderType.overseas ? '海外购' : card.badge,
    needsPickupCode: mode === DeliveryMode.pickup && (state === unpaid || isInFulfilment(state)),
    amounts: isPointsOrder(order) ? card.amounts : sumsOf(order),
  }
}

const WITH_AFTER_SALES: number[] = [OrderType.ordinary, OrderType.timely, OrderType.overseas, OrderType.points]

interface Button {
  name: 'refund' | 'cancel' | 'receive' | 'pay' | 'review'
  label: string
  main?: boolean
  isOffered: (order: Order, serverConfig: ServerConfig) => boolean
}

const buttons: Button[] = [
  {
    name: 'refund',
    label: '申请售后',
    isOffered: ({ state, orderType }, serverConfig) =>
      WITH_AFTER_SALES.includes(orderType) &&
      isInFulfilment(state) &&
      state !== completed &&
      isFlagOn('isRefund', serverConfig),
  },
  { name: 'cancel', label: '取消订单', isOffered: ({ state }) => state === unpaid },
  { name: 'receive', label: '确认收货', main: true, isOffered: ({ state }) => state === shipped },
  { name: 'pay', label: '立即付款', main: true, isOffered: ({ state }) => state === unpaid },
  {
    name: 'review',
    label: '立即评价',
    main: true,
    isOffered: ({ state, isEvaluate }, serverConfig) =>
      state === completed && isEvaluate !== 1 && isFlagOn('is_open_comments', serverConfig),
  },
]

export const buttonsOf = (order: Order, serverConfig: ServerConfig) =>
  buttons.filter((it) => it.isOffered(order, serverConfig))
