/** Status texts of orders, and the buttons that buyers see in their order list and on the order page. */
import { OrderType } from '@/types/cart'
import type { ServerConfig } from '@/types/config'
import { OrderState, type Order } from '@/types/order'
import { RefundState } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'
import { isFlagOn } from '@/utils/config'
import {
  hasArrived,
  isClosed,
  hasAfterSalesRequest,
  isInFulfilment,
  isPaid,
  STATES_BEFORE_CONSULTATION,
} from './orderPhases'

type OrderForActions = Pick<
  Order,
  'state' | 'stateName' | 'mode' | 'orderType' | 'isReminder' | 'invoiceState' | 'isEvaluate' | 'groupId'
>

interface Action {
  label: string
  /** Highlighted as the next step. */
  main?: boolean
  states: number[] | ((state: number) => boolean)
  condition?: (order: OrderForActions, serverConfig: ServerConfig) => boolean
}

const S = OrderState
/**
 * The button is hidden while the buyer has to pay or start a consultation, and while the goods are at the seller or on
 * their way.
 */
const hasShopButton = (state: number) =>
  !(state === S.unpaid || STATES_BEFORE_CONSULTATION.includes(state) || (isInFulfilment(state) && !hasArrived(state)))
const isTeamOrder = ({ orderType }: OrderForActions) => orderType === OrderType.team

const actions = {
  delete: { label: '删除订单', states: [S.cancelled] },
  cancel: { label: '取消订单', states: [S.unpaid] },
  invoice: {
    label: '查看发票',
    states: isInFulfilment,
    condition: (order, serverConfig) => isFlagOn('is_open_invoice', serverConfig) && order.invoiceState !== 0,
  },
  remind: { label: '提醒发货', states: [S.toShip], condition: (order) => order.isReminder === 1 },
  refund: {
    label: '申请售后',
    states: (state) => isPaid(state) && !isClosed(state) && !hasAfterSalesRequest(state),
    condition: (order) => !isTeamOrder(order),
  },
  pay: { label: '立即付款', main: true, states: [S.unpaid] },
  receive: { label: '确认收货', main: true, states: [S.shipped, S.received] },
  review: {
    label: '立即评价',
    main: true,
    states: [S.completed],
    condition: (order, serverConfig) => isFlagOn('is_open_comments', serverConfig) && order.isEvaluate === 0,
  },
  showReview: {
    label: '查看评价',
    states: [S.completed],
    condition: (order, serverConfig) => isFlagOn('is_open_comments', serverConfig) && order.isEvaluate === 1,
  },
  team: {
    label: '我的拼团',
    states: isPaid,
    condition: (order) => isTeamOrder(order) && Boolean(order.groupId),
  },
  shop: { label: '继续购物', states: hasShopButton },
  prescribe: { label: '重新开方', main: true, states: STATES_BEFORE_CONSULTATION },
  contact: { label: '联系客服', states: [S.toShip, S.prescriptionInReview, S.prescriptionInSecondReview] },
} satisfies Record<string, Action>
type OrderAction = keyof typeof actions

function isAvailable({ states, condition }: Action, order: OrderForActions, serverConfig: ServerConfig): boolean {
  const isInState = Array.isArray(states) ? states.includes(order.state) : states(order.state)
  return isInState && (condition?.(order, serverConfig) ?? true)
}

const buttonsOf =
  <Name extends OrderAction>(...names: Name[]) =>
  (order: OrderForActions, serverConfig: ServerConfig) =>
    names
      .filter((name) => isAvailable(actions[name], order, serverConfig))
      .map((name) => ({ name, main: false, ...actions[name] }))

/** Buttons in the order list and on the order page, in display order. */
export const listButtons = buttonsOf(
  'cancel',
  'remind',
  'invoice',
  'receive',
  'pay',
  'review',
  'showReview',
  'prescribe',
)
export const detailButtons = buttonsOf(
  'delete',
  'cancel',
  'invoice',
  'remind',
  'refund',
  'pay',
  'receive',
  'team',
  'shop',
  'prescribe',
  'contact',
)

export function stateText({ state, stateName, mode }: Pick<OrderForActions, 'state' | 'stateName' | 'mode'>): string {
  if (state === S.toShip && mode === DeliveryMode.pickup) return '待配货'
  // An order has the state of an after-sales request for the whole order.
  if (state === RefundState.toPay) return '退款待支付'
  return state === S.unpaid ? '待付款' : stateName
}
