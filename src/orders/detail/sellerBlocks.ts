/** Groups the goods of an order by seller: by ordered product before the payment, by parcel after it. */
import { versionInfoText } from '@/catalogue/entryTexts'
import { isPaid } from '@/orders/orderPhases'
import { orderTypeNames } from '@/shop/orderTypes'
import { orderGoods, parcelGoods, type Goods } from '@/shop/goodsLines'
import { OrderType } from '@/types/cart'
import type { RecordEntry } from '@/types/catalogue'
import type { Order, Shipment } from '@/types/order'
import type { OrderRefund } from '@/types/refund'

export interface SellerBlock {
  seller: string
  lines: { goods: Goods; productId: number; refunds?: OrderRefund[] }[]
  /** Absent until the order is paid. */
  parcel?: Shipment
}

const badgedTypes: number[] = [OrderType.timely, OrderType.communityGroup]
/** Returns the order type shown on the product pictures, for types that have a badge. */
export const orderTypeBadge = ({ orderType }: Pick<Order, 'orderType'>) =>
  badgedTypes.includes(orderType) ? orderTypeNames[orderType] : undefined

export function sellerBlocks(order: Order, entry?: RecordEntry): SellerBlock[] {
  const { products = [], deliverList = [], shopName, merchantName } = order
  const seller = (name?: string) => name || shopName || merchantName
  const badge = orderTypeBadge(order)
  /** Records that the operator buys for the user are catalogue entries, not products of the shop. */
  const purchasedRecord = entry && {
    title: entry.title,
    pic: entry.pic,
    price: order.money,
    specs: '',
    version: versionInfoText(entry),
  }
  const line = (goods: Goods, productId: number) => ({ goods: { ...goods, badge, ...purchasedRecord }, productId })

  if (isPaid(order.state)) {
    return deliverList.map((parcel) => ({
      seller: seller(parcel.supplierName),
      lines: (parcel.extendDTOList ?? []).map((it) => ({
        ...line(parcelGoods(it, parcel, order), it.productId),
        refunds: it.refundOrderList,
      })),
      parcel,
    }))
  }
  const sellers = [...new Set(products.map((it) => seller(it.supplierName)))]
  return sellers.map((name) => ({
    seller: name,
    lines: products.filter((it) => seller(it.supplierName) === name).map((it) => line(orderGoods(it, order), it.id)),
  }))
}
