/** Reads commission orders for the three lists that show them: sales, deals and settlements. */
import { type CommissionOrder, CommissionState } from '@/types/distribution'
import { listFromJson } from '@/utils/json'

export type CommissionListKind = 'sales' | 'deals' | 'settlements'

const { waiting, settled, cancelled } = CommissionState
const sharedLabels: Record<number, string> = { [waiting]: '待结算', [settled]: '已结算' }

/**
 * Returns the label of an order's state. For a cancelled order, the sales list shows the refund instead of a
 * commission.
 */
export function commissionStateOf(list: CommissionListKind, { state }: Pick<CommissionOrder, 'state'>) {
  const code = Number(state)
  const isRefunded = list === 'sales' && code === cancelled
  const otherLabel = isRefunded ? '已全额退款' : list === 'deals' ? '已取消' : undefined
  return {
    text: sharedLabels[code] ?? otherLabel,
    isRefunded,
    isSettled: code === settled,
    isWaiting: code === waiting,
  }
}

/** Maps an order to common field names, because each list's endpoint uses different ones. */
export function toCommissionInfo(order: CommissionOrder) {
  const titles = order.productList?.map((it) => it.title)
  const names = listFromJson<{ productName?: string } | null>(order.products).map((it) => it?.productName)
  return {
    avatar: order.createAvatar || order.avatar,
    name: order.createName ?? order.nickName,
    time: order.updateDate ?? order.orderCreateDate,
    products: (titles ?? names).filter(Boolean),
  }
}
