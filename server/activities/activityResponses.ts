import type { ActivityProduct } from '../../src/types/activities'
import type { ApiRequest } from '../endpoints'
import { toYuan } from '../shop/prices'
import { orderTypeByActivity } from '../../src/shop/orderTypes'
import { smallShopMarkKind } from '../shop/smallShops'
import type { Row } from '../table'
import { timeText } from '../time'
import { earningPerUnit } from '../wallet/commissions'
import { type Activity, hasEnded, hasStarted, orderedQuantity, currentRound } from './activities'

/** Kind of mark: the user wants a reminder when the activity starts. */
export const ACTIVITY_REMINDER = 'reminded of activity'

const MAX_AVATARS = 5
const FIRST_SAMPLE_USER_ID = 301

/** Simulates the buyers' avatars with those of sample users, which differ between activities. */
function buyerAvatars({ world }: ApiRequest, { id, initialParticipantCount }: Row<Activity>) {
  // Some sample users have no avatar, so look at more of them than needed.
  const avatars = Array.from(
    { length: 3 * MAX_AVATARS },
    (_, index) => world.accounts.byId(FIRST_SAMPLE_USER_ID + (id % 30) + index)?.avatar,
  )
  return avatars
    .filter(Boolean)
    .slice(0, Math.min(MAX_AVATARS, initialParticipantCount))
    .map((avatar) => ({ avatar }))
}

export function toActivityResponse(request: ApiRequest, activity: Row<Activity>): ActivityProduct {
  const { world, user } = request
  const {
    id,
    actId,
    type,
    productId,
    skuId,
    price,
    startPrice,
    quantity,
    initialParticipantCount,
    initialSoldCount,
    teamSize,
  } = activity
  const goods = world.products.get(productId)
  const sku = world.products.getSku(productId, skuId)
  const round = currentRound(activity)
  const start = new Date(round.start)
  const payQuantity = orderedQuantity(world.orders, activity)
  return {
    id,
    actId,
    type,
    productId,
    skuId,
    productName: goods.title,
    pic: sku.pic ?? goods.pic,
    money: toYuan(price),
    orPrice: startPrice && toYuan(startPrice),
    marketPrice: toYuan(sku.marketPrice ?? sku.price),
    quantity,
    payQuantity,
    sellStock: goods.soldCount,
    maxBuy: activity.maxBuy,
    person: initialParticipantCount + payQuantity - initialSoldCount,
    makePerson: activity.initialReminderCount + world.marks.count(ACTIVITY_REMINDER, id),
    dtoList: buyerAvatars(request, activity),
    start: hasStarted(round),
    end: hasEnded(round),
    nowTime: timeText(new Date()),
    startTime: timeText(start),
    endTime: timeText(new Date(round.end)),
    date: `${start.getMonth() + 1}月${start.getDate()}日`,
    hour: timeText(start).slice(11, 16),
    remindId: world.marks.has(ACTIVITY_REMINDER, id, user?.id) ? id : undefined,
    isOtc: goods.isOtc,
    isMeCommission: 0,
    oneCommission: toYuan(earningPerUnit('direct', goods, price)),
    serviceShopRate: toYuan(earningPerUnit('shop', goods, price)),
    isJoinShop: world.marks.has(smallShopMarkKind(orderTypeByActivity[type]), id, user?.id),
    activityMainEntity: teamSize ? { numberPeople: teamSize } : undefined,
  }
}
