import { RefundMethod, RefundType, type RefundOption, type RefundGoodState } from '@/types/refund'

/** Fields whose options `<RefundPopup>` can show, with the values of its `refundType` prop. */
export const refundFieldCodes = { reason: '1', returnMethod: '2', goodsState: '3', courier: '4' } as const

export const refundTypeOptions = [
  { label: '仅退款', value: RefundType.money, hint: '未收到货，或已与卖家协商一致，仅退款无需退货' },
  { label: '退货退款', value: RefundType.goods, hint: '已收到货，需要退换收到的货物' },
]

export const returnMethodOptions: RefundOption<RefundMethod>[] = [
  { label: '送回门店', value: RefundMethod.toStore },
  { label: '邮寄', value: RefundMethod.byCourier },
  { label: '货物拒收', value: RefundMethod.refusedAtDoor },
]

export const goodsStateOptions: RefundOption<RefundGoodState>[] = [
  { label: '未收货', value: 1 },
  { label: '已收货', value: 2 },
]
