import type { ActivityProduct } from '../../src/types/activities'
import type { Asked } from '../answer'
import { yuan } from '../shop/prices'
import { orderTypeOf } from '../../src/shop/orderTypes'
import { inSmallShop } from '../shop/smallShops'
import type { Row } from '../table'
import { timeText } from '../time'
import { share } from '../wallet/commissions'
import { type Activity, hasEnded, hasStarted, soldOf, spanOf } from './activities'

/** Mark of users who want to be reminded when an activity starts. */
export const REMINDED = 'reminded of activity'

/** Number of buyers' avatars in a response. */
const FACES = 5
const FIRST_BUYER = 301

function buyers({ world }: Asked, { id, people }: Row<Activity>) {
  const faces = Array.from({ length: 3 * FACES }, (_, at) => world.accounts.byId(FIRST_BUYER + (id % 30) + at)?.avatar)
  return faces
    .filter(Boolean)
    .slice(0, Math.min(FACES, people))
    .map((avatar) => ({ avatar }))
}

export function activityRow(asked: Asked, activity: Row<Activity>): ActivityProduct {
  const { world, user } = asked
  const { id, actId, type, productId, skuId, price, startPrice, quantity, people, sold, teamSize } = activity
  const goods = world.products.get(productId)
  const sku = world.products.sku(productId, skuId)
  const span = spanOf(activity)
  const start = new Date(span.start)
  const payQuantity = soldOf(world.orders, activity)
  return {
    id,
    actId,
    type,
    productId,
    skuId,
    productName: goods.title,
    pic: sku.pic ?? goods.pic,
    money: yuan(price),
    orPrice: startPrice && yuan(startPrice),
    marketPrice: yuan(sku.marketPrice ?? sku.price),
    quantity,
    payQuantity,
    sellStock: goods.sold,
    maxBuy: activity.maxBuy,
    person: people + payQuantity - sold,
    makePerson: activity.reminders + world.marks.count(REMINDED, id),
    dtoList: buyers(asked, activity),
    start: hasStarted(span),
    end: hasEnded(span),
    nowTime: timeText(new Date()),
    startTime: timeText(start),
    endTime: timeText(new Date(span.end)),
    date: `${start.getMonth() + 1}月${start.getDate()}日`,
    hour: timeText(start).slice(11, 16),
    remindId: world.marks.has(REMINDED, id, user?.id) ? id : undefined,
    isOtc: goods.isOtc,
    isMeCommission: 0,
    oneCommission: yuan(share('direct', goods, price)),
    serviceShopRate: yuan(share('shop', goods, price)),
    isJoinShop: world.marks.has(inSmallShop(orderTypeOf[type]), id, user?.id),
    activityMainEntity: teamSize ? { numberPeople: teamSize } : undefined,
  }
}
