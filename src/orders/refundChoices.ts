import type { RefundChoice, RefundGoodState, RefundMethod } from '@/types/refund'

/** The ways in which goods come back, in the order in which they are offered. */
export const refundMethods: RefundChoice<RefundMethod>[] = [
  { label: '送回门店', value: 2 },
  { label: '邮寄', value: 1 },
  { label: '货物拒收', value: 3 },
]

export const refundGoodStates: RefundChoice<RefundGoodState>[] = [
  { label: '未收货', value: 1 },
  { label: '已收货', value: 2 },
]
