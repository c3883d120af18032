import { appraisalFees, discountAmounts, nonZeroAmount, type LabelledAmount } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { toCents, formatMoney, formatCents } from '@/utils/money'

/**
 * Returns the operator's fee for buying a record on behalf of the user, in cents: `discountMoney` if a coupon has
 * waived the fee, otherwise the part of `order.money` above the price of the record.
 */
const serviceFee = (order: Order) =>
  toCents(order.discountMoney) || toCents(order.money) - toCents(order.products?.[0]?.salePrice)

/** Rows above the total on the order page: fees, goods, shipping, discounts and payments from balances. */
export const priceBreakdown = (order: Order): LabelledAmount[] => [
  ...appraisalFees(order),
  ...nonZeroAmount('鉴定邮费', order.appraisalPostMoney),
  ...(order.recordLibraryId ? [{ label: '代购手续费', text: `￥${formatCents(serviceFee(order))}` }] : []),
  { label: '商品总金额', text: `￥${formatMoney(order.money)}` },
  ...nonZeroAmount('快递费', order.expressFee, '', '含商品运费及鉴定运费'),
  ...discountAmounts(order),
  ...nonZeroAmount('余额扣除', order.balancePayMoney, '-'),
  ...nonZeroAmount('线下余额扣除', order.offlinePaymentMoney, '-'),
]
