/** Groups the goods of an order by seller before the payment, and by parcel afterwards. */
import { versionInfoText } from '@/catalogue/entryTexts'
import { isPaid } from '@/orders/orderPhases'
import { orderTypeNames } from '@/shop/orderTypes'
import { orderGoods, parcelGoods, type Goods } from '@/shop/goodsLines'
import { OrderType } from '@/types/cart'
import type { RecordEntry } from '@/types/catalogue'
import type { Order, Shipment } from '@/types/order'
import type { OrderRefund } from '@/types/refund'

export interface SellerBlock {
  sellerName: string
  lines: { goods: Goods; productId: number; refunds?: OrderRefund[] }[]
  /** Absent until the order is paid. */
  parcel?: Shipment
}

const typesWithBadge: number[] = [OrderType.timely, OrderType.communityGroup]
/** Returns the order type shown on the product pictures, for types that have a badge. */
export const orderTypeBadge = ({ orderType }: Pick<Order, 'orderType'>) =>
  typesWithBadge.includes(orderType) ? orderTypeNames[orderType] : undefined

export function sellerBlocks(order: Order, entry?: RecordEntry): SellerBlock[] {
  const { products = [], deliverList = [], shopName, merchantName } = order
  const toSellerName = (name?: string) => name || shopName || merchantName
  const badge = orderTypeBadge(order)
  /** Purchase on behalf: title and picture come from the catalogue entry, as the shop has no product for it. */
  const purchasedRecord = entry && {
    title: entry.title,
    pic: entry.pic,
    price: order.money,
    specs: '',
    version: versionInfoText(entry),
  }
  const toLine = (goods: Goods, productId: number) => ({ goods: { ...goods, badge, ...purchasedRecord }, productId })

  if (isPaid(order.state)) {
    return deliverList.map((parcel) => ({
      sellerName: toSellerName(parcel.supplierName),
      lines: (parcel.extendDTOList ?? []).map((it) => ({
        ...toLine(parcelGoods(it, parcel, order), it.productId),
        refunds: it.refundOrderList,
      })),
      parcel,
    }))
  }
  const sellerNames = [...new Set(products.map((it) => toSellerName(it.supplierName)))]
  return sellerNames.map((sellerName) => ({
    sellerName,
    lines: products
      .filter((it) => toSellerName(it.supplierName) === sellerName)
      .map((it) => toLine(orderGoods(it, order), it.id)),
  }))
}
