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
const back = (state: RefundState, of: number[]) => ({ type: RefundType.goods, state, method: 1, of }) as const

type Sale = SampleOrder & {
  /** Negotiated price of the first product, as a fraction of its regular price. */
  offered?: number
}

/** Orders placed with the seller who has an account. `goods` contains indexes of that seller's copies. */
const sold: Sale[] = [
  { state: S.completed, ago: 34, goods: [0], isEvaluated: true },
  { state: S.cancelled, ago: 29, goods: [1] },
  { state: S.completed, ago: 21, goods: [2], refund: back(R.refunded, [2]) },
  { state: S.completed, ago: 17, goods: [3], refund: back(R.refused, [3]) },
  { state: S.completed, ago: 16, goods: [4, 4], isAppraisal: 3 },
  { state: S.completed, ago: 12, goods: [5], refund: back(R.toPay, [5]) },
  { state: S.completed, ago: 9, goods: [7, 6], offered: 0.88, refund: back(R.goodsOnTheirWay, [6]) },
  { state: S.shipped, ago: 5, goods: [8], refund: back(R.asked, [8]) },
  { state: S.shipped, ago: 4, goods: [9] },
  { state: S.toShip, ago: 2.6, goods: [17], isAppraisal: 1 },
  { state: S.toShip, ago: 2.2, goods: [10], isAppraisal: 3, isInAppraisal: 'toSend' },
  { state: S.toShip, ago: 1.3, goods: [11, 11, 12, 12, 13], note: '两张送人，请分开包装' },
  { state: S.toShip, ago: 0.7, goods: [14], refund: { type: RefundType.money, state: R.asked, of: [14] } },
  { state: S.toShip, ago: 0.2, goods: [15] },
  { state: S.unpaid, ago: 0.005, goods: [16] },
]

const pickup = { mode: DeliveryMode.pickup } as const
/** Orders of the store whose staff have an account. */
const atStore: SampleOrder[] = [
  { ...pickup, state: S.completed, ago: 15, goods: [53] },
  { ...pickup, state: S.received, ago: 6, goods: [52, 53] },
  { ...pickup, state: S.toPickUp, ago: 1.1, goods: [51] },
  { ...pickup, state: S.toPickUp, ago: 0.8, goods: [1, 53] },
  { ...pickup, state: S.toShip, ago: 0.1, goods: [3] },
  { state: S.toShip, ago: 0.3, goods: [58, 56] },
]

const BUYERS = 5
const FIRST_BUYER = 20

/** Adds sales for the test accounts of a seller and of a store's staff. */
export function addSampleSales(world: World, { writerIds }: People) {
  const { accounts, products } = world
  const seller = accounts.ableToSignIn().find((it) => it.supplierId)!
  const store = accounts.ableToSignIn().find((it) => it.listMerchant)!.listMerchant![0]!.id
  const copies = products
    .all()
    .filter(({ supplierId, skus }) => supplierId === seller.id && availableStock(skus[0]!) > 1)
  const named = (places: number[]) => places.map((place) => copies[place]!.id)
  /** The sample copies depend on the date, so this takes the next one that is open to offers. */
  const openToOffers = (place: number) => copies.slice(place).find(({ terms }) => terms.isBargaining)!.id
  const sales: Sale[] = [
    ...sold.map((sale) => ({
      ...sale,
      goods: sale.offered ? [openToOffers(sale.goods[0]!), ...named(sale.goods.slice(1))] : named(sale.goods),
      refund: sale.refund && { ...sale.refund, of: named(sale.refund.of ?? []) },
    })),
    ...atStore.map((sale) => ({ ...sale, merchantId: store })),
  ]
  for (const [index, sale] of sales.entries()) {
    const buyer = accounts.byId(writerIds[FIRST_BUYER + (index % BUYERS)]!)!
    const { offered: share, ago, goods } = sale
    if (share) addSampleOffer(world, buyer.id, goods[0]!, { share, ago: ago + 1, answers: [OfferState.agreed] })
    const phone = `1390000${buyer.id}0`
    addSampleOrder(world, buyer, { name: buyer.nickName, phone, address: '浙江省杭州市西湖区示例路 8 号' }, sale)
  }
}
