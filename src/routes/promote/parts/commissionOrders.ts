/** Interprets orders with a commission for the three lists that show them. */
import { type CommissionOrder, CommissionState } from '@/types/distribution'
import { listFromJson } from '@/utils/json'

/**
 * Lists of the pages `sales` (by type of customer), `balance` (all orders) and `settleDetail` (by commission state).
 */
export type CommissionListKind = 'sales' | 'deals' | 'settlements'

const { waiting, settled, cancelled } = CommissionState
const sharedLabels: Record<number, string> = { [waiting]: '待结算', [settled]: '已结算' }

/** Returns the label of a commission that is neither waiting nor settled. Only some lists have one. */
function otherLabel(list: CommissionListKind, isRefunded: boolean): string | undefined {
  if (isRefunded) return '已全额退款'
  return list === 'deals' ? '已取消' : undefined
}

/** Returns the state of a commission, with its label. Only the sales list shows cancelled orders as refunded. */
export function commissionStateOf(list: CommissionListKind, { state }: Pick<CommissionOrder, 'state'>) {
  const code = Number(state)
  const isRefunded = list === 'sales' && code === cancelled
  return {
    text: sharedLabels[code] ?? otherLabel(list, isRefunded),
    isRefunded,
    isSettled: code === settled,
    isWaiting: code === waiting,
  }
}

/** Reads the fields whose names differ between the endpoints of the lists. */
export function orderDetails(order: CommissionOrder) {
  const listedNames = order.productList?.map((it) => it.title)
  const namesFromJson = listFromJson<{ productName?: string } | null>(order.products).map((it) => it?.productName)
  return {
    buyerAvatar: order.createAvatar || order.avatar,
    buyerName: order.createName ?? order.nickName,
    time: order.updateDate ?? order.orderCreateDate,
    productNames: (listedNames ?? namesFromJson).filter(Boolean),
  }
}
