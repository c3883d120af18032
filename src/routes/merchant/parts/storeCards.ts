import type { Glyph } from '@/assets/glyphs'
import { orderCard, type OrderCard } from '@/orders/orderCards'
import { storeRefundGoods, type Goods } from '@/shop/goodsLines'
import type { Id } from '@/types/account'
import type { Order } from '@/types/order'
import type { StoreRefundRow } from '@/types/sales'
import { DeliveryMode } from '@/types/shop'
import { formatMoney, type Amount } from '@/utils/money'

const deliveryIcons: Record<number, Glyph> = {
  [DeliveryMode.pickup]: 'store',
  [DeliveryMode.mail]: 'truck',
  [DeliveryMode.sameCity]: 'zap',
}
const totalAmount = (count: number | undefined, amount: Amount) => [
  { label: `共${count ?? 0}件 总计`, text: `￥${formatMoney(amount)}` },
]

/** The order lists and order pages of store staff show neither appraisal results nor planned shipping dates. */
export const toStoreGoods = (goods: Goods): Goods => ({
  ...goods,
  appraisalResult: undefined,
  shippingDeadline: undefined,
})

/** Returns the card of an order for the lists of store staff, which don't show appraisals. */
export function toStoreOrderCard(order: Order, merchantId?: Id): OrderCard {
  const card = orderCard(order)
  return {
    ...card,
    goods: card.goods.map(toStoreGoods),
    heading: String(order.id),
    icon: deliveryIcons[order.mode],
    link: { to: 'merchant/show', query: { id: order.id, merchantId } },
    showsPickupCode: order.mode === DeliveryMode.pickup,
    amounts: totalAmount(order.count, order.money),
    appraisalServices: undefined,
    status: order.stateName,
  }
}

export const toStoreRefundCard = (refund: StoreRefundRow): OrderCard => ({
  id: refund.id,
  orderId: refund.orderId,
  heading: String(refund.orderId),
  link: { to: 'merchant/refundDetail', query: { id: refund.id } },
  goods: (refund.productList ?? []).map((product) => toStoreGoods(storeRefundGoods(product))),
  amounts: totalAmount(refund.quantity, refund.refundMoney),
  status: refund.refundStateName,
})
