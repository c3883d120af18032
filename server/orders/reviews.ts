import type { Flag } from '../../src/types/account'
import { RatingBindType, type ScorePart, type SysScore } from '../../src/types/catalogue'
import { OrderState } from '../../src/types/order'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import { ratingRow } from '../catalogue/ratingRow'
import type { Rating } from '../catalogue/ratings'
import { supplierOf } from '../shop/suppliers'
import type { Row } from '../table'
import { timeText } from '../time'
import type { World } from '../world'
import type { ShopOrder } from './orders'
import { visibleOrder } from './sides'

const { goods, seller, buyer } = RatingBindType
const ofOrders: number[] = [goods, seller, buyer]
export const isOrderReview = (parts: ScorePart[]) => parts.some(({ bindType }) => ofOrders.includes(Number(bindType)))

/** User ids of the order's sellers. The shop's own suppliers aren't users. */
const sellersOf = ({ accounts }: Pick<World, 'accounts'>, { lines }: ShopOrder) => [
  ...new Set(lines.flatMap((line) => supplierOf(accounts, line.goods.supplierId).userId ?? [])),
]

function checked(part: ScorePart): ScorePart {
  const score = Number(part.score)
  if (!Number.isInteger(score) || score < 1 || score > 5) throw new Refusal('请先评分')
  if (part.evaluateText.length > 250) throw new Refusal('评价最多 250 字')
  if (part.buyShow.split(',').length > 3) throw new Refusal('最多上传 3 张图片')
  return { ...part, score }
}

interface Review {
  author: number
  parts: ScorePart[]
  isAnonymity?: Flag
  date?: Date
}

/** Saves the buyer's review of the products and their sellers, or a seller's review of the buyer. */
export function keepReview({ orders, ratings, accounts }: World, order: Row<ShopOrder>, review: Review) {
  const { author, parts, isAnonymity = 0, date = new Date() } = review
  const give = (bindType: RatingBindType, target: number, { score, evaluateText, buyShow }: ScorePart) =>
    ratings.add({
      uid: author,
      bindType,
      orderId: target,
      inOrder: order.id,
      score,
      evaluateText,
      buyShow,
      isAnonymity,
      createDate: timeText(date),
    })
  const of = (type: number) => parts.filter(({ bindType }) => Number(bindType) === type)
  const [service] = of(seller)
  const [ofBuyer] = of(buyer)
  if (ofBuyer) {
    give(buyer, order.userId, ofBuyer)
    return void orders.change(order.id, { isBuyerRated: true })
  }
  // Two lines can contain the same product, so reviews are matched to lines by position.
  of(goods).forEach((part, index) => order.lines[index] && give(goods, order.lines[index].goods.id, part))
  const sellers = sellersOf({ accounts }, order)
  for (const id of sellers.length > 0 ? sellers : [0]) if (service) give(seller, id, service)
  orders.change(order.id, { isEvaluated: true })
}

/** Saves a review of a completed order. The buyer and the seller can each submit one. */
export function saveOrderReview(asked: Asked, sent: ScorePart[]) {
  const author = asked.signedIn().id
  const order = asked.world.orders.get(asked.number('orderId'))
  const isBuyers = order.userId === author
  if (!isBuyers && !sellersOf(asked.world, order).includes(author)) throw new Refusal('该订单不存在')
  if (order.state !== OrderState.completed) throw new Refusal('订单完成后才能评价')
  if (isBuyers ? order.isEvaluated : order.isBuyerRated) throw new Refusal('该订单已经评价过了')
  const needed = isBuyers ? seller : buyer
  const parts = sent.map(checked).filter(({ bindType }) => (Number(bindType) === buyer) === !isBuyers)
  if (!parts.some(({ bindType }) => Number(bindType) === needed))
    throw new Refusal(isBuyers ? '请对卖家进行评分' : '请对买家进行评分')
  keepReview(asked.world, order, { author, parts, isAnonymity: asked.number('isAnonymity') === 1 ? 1 : 0 })
  return null
}

/**
 * Response row of a review. Product reviews include the product, and with `order` the specifications that were bought.
 */
export function reviewRow(asked: Asked, review: Rating, order?: Row<ShopOrder>): SysScore {
  const row = { ...ratingRow(asked, review), bindType: review.bindType, score: review.score }
  if (review.bindType !== goods) return row
  const { id, pic, title } = asked.world.products.get(review.orderId)
  const values = order?.lines.find((line) => line.goods.id === id)?.values ?? []
  return { ...row, product: { id, pic, title, skuList: values.map((properties) => ({ properties })) } }
}

export function orderReview(asked: Asked): SysScore[] {
  const order = visibleOrder(asked, 'orderId')
  return asked.world.ratings.inOrder(order.id).map((review) => reviewRow(asked, review, order))
}
