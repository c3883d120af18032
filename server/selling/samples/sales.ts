import { OrderState } from '../../../src/types/order'
import { RefundState, RefundType } from '../../../src/types/refund'
import { DeliveryMode, OfferState } from '../../../src/types/shop'
import { addSampleOrder, type SampleOrder } from '../../orders/samples/sampleOrder'
import { availableStock } from '../../shop/products'
import { addSampleOffer } from '../../shop/samples/offers'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'

const S = OrderState
const R = RefundState
const refundWithReturn = (state: RefundState, productIds: number[]) =>
  ({ type: RefundType.goods, state, method: 1, productIds }) as const

type SampleSale = SampleOrder & {
  /** Negotiated price of the first product, as a fraction of its regular price. */
  offerShare?: number
}

/** Orders placed with the seller who has an account. `productIds` contains indexes of that seller's copies. */
const sellerSales: SampleSale[] = [
  { state: S.completed, daysAgo: 34, productIds: [0], isEvaluated: true },
  { state: S.cancelled, daysAgo: 29, productIds: [1] },
  { state: S.completed, daysAgo: 21, productIds: [2], refund: refundWithReturn(R.refunded, [2]) },
  { state: S.completed, daysAgo: 17, productIds: [3], refund: refundWithReturn(R.refused, [3]) },
  { state: S.completed, daysAgo: 16, productIds: [4, 4], appraisalType: 3 },
  { state: S.completed, daysAgo: 12, productIds: [5], refund: refundWithReturn(R.toPay, [5]) },
  {
    state: S.completed,
    daysAgo: 9,
    productIds: [7, 6],
    offerShare: 0.88,
    refund: refundWithReturn(R.goodsOnTheirWay, [6]),
  },
  { state: S.shipped, daysAgo: 5, productIds: [8], refund: refundWithReturn(R.requested, [8]) },
  { state: S.shipped, daysAgo: 4, productIds: [9] },
  { state: S.toShip, daysAgo: 2.6, productIds: [17], appraisalType: 1 },
  { state: S.toShip, daysAgo: 2.2, productIds: [10], appraisalType: 3, pendingAppraisal: 'toSend' },
  { state: S.toShip, daysAgo: 1.3, productIds: [11, 11, 12, 12, 13], note: '两张送人，请分开包装' },
  {
    state: S.toShip,
    daysAgo: 0.7,
    productIds: [14],
    refund: { type: RefundType.money, state: R.requested, productIds: [14] },
  },
  { state: S.toShip, daysAgo: 0.2, productIds: [15] },
  { state: S.unpaid, daysAgo: 0.005, productIds: [16] },
]

const pickup = { mode: DeliveryMode.pickup } as const
/** Orders of the store whose staff have an account. */
const storeOrders: SampleOrder[] = [
  { ...pickup, state: S.completed, daysAgo: 15, productIds: [53] },
  { ...pickup, state: S.received, daysAgo: 6, productIds: [52, 53] },
  { ...pickup, state: S.toPickUp, daysAgo: 1.1, productIds: [51] },
  { ...pickup, state: S.toPickUp, daysAgo: 0.8, productIds: [1, 53] },
  { ...pickup, state: S.toShip, daysAgo: 0.1, productIds: [3] },
  { state: S.toShip, daysAgo: 0.3, productIds: [58, 56] },
]

const BUYER_COUNT = 5
const FIRST_BUYER_INDEX = 20

/** Adds sales for the test accounts of a seller and of a store's staff. */
export function addSampleSales(world: World, { writerIds }: People) {
  const { accounts, products } = world
  const seller = accounts.ableToSignIn().find((it) => it.supplierId)!
  const store = accounts.ableToSignIn().find((it) => it.listMerchant)!.listMerchant![0]!.id
  const copies = products
    .all()
    .filter(({ supplierId, skus }) => supplierId === seller.id && availableStock(skus[0]!) > 1)
  const copyIds = (places: number[]) => places.map((place) => copies[place]!.id)
  /** Starts the search at an index, because which copies are open to offers depends on the date. */
  const findCopyOpenToOffers = (place: number) => copies.slice(place).find(({ terms }) => terms.isBargaining)!.id
  const sales: SampleSale[] = [
    ...sellerSales.map((sale) => ({
      ...sale,
      productIds: sale.offerShare
        ? [findCopyOpenToOffers(sale.productIds[0]!), ...copyIds(sale.productIds.slice(1))]
        : copyIds(sale.productIds),
      refund: sale.refund && { ...sale.refund, productIds: copyIds(sale.refund.productIds ?? []) },
    })),
    ...storeOrders.map((sale) => ({ ...sale, merchantId: store })),
  ]
  for (const [index, sale] of sales.entries()) {
    const buyer = accounts.byId(writerIds[FIRST_BUYER_INDEX + (index % BUYER_COUNT)]!)!
    const { offerShare: priceShare, daysAgo, productIds } = sale
    if (priceShare)
      addSampleOffer(world, buyer.id, productIds[0]!, {
        priceShare,
        daysAgo: daysAgo + 1,
        responses: [OfferState.agreed],
      })
    const phone = `1390000${buyer.id}0`
    addSampleOrder(world, buyer, { name: buyer.nickName, phone, address: '浙江省杭州市西湖区示例路 8 号' }, sale)
  }
}
