/** Price, limits and restrictions for goods bought in an activity. */
import { TeamState } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import { Refusal } from '../refusal'
import type { PurchaseLine } from '../shop/carts'
import { priceFor, type Viewer, yuan } from '../shop/prices'
import { checkPurchase, leftOf } from '../shop/products'
import type { Row } from '../table'
import type { World } from '../world'
import { type Activity, boughtBy, hasEnded, hasStarted, isNewCustomer, soldOf, spanOf } from './activities'
import { freePlaces, isOver, missingOf, orderOf, type Party } from './parties'

type Bought = Pick<PurchaseLine, 'activityId' | 'aprId' | 'skuId'>

/** Activities whose price requires a team or bargain. Without one, buyers pay the regular price. */
const WITH_RECORD: number[] = [ActivityType.team, ActivityType.bargain]

type Terms = Pick<World, 'activities' | 'parties'>

/** The activity that determines a line's price, if any. */
export function activityOf({ activities, parties }: Terms, line: Bought): Row<Activity> | undefined {
  const activity = activities.find(line.activityId)
  if (!activity || activity.skuId !== line.skuId) return undefined
  const needsParty = WITH_RECORD.includes(activity.type)
  return needsParty && parties.find(line.aprId)?.activityId !== activity.id ? undefined : activity
}

/**
 * Unit price of a line: the activity's price, even if it is above the member price, otherwise the viewer's regular
 * price.
 */
export function linePrice(viewer: Viewer, line: Pick<PurchaseLine, 'productId'> & Bought): number {
  const { products } = viewer.world
  const activity = activityOf(viewer.world, line)
  return activity?.price ?? priceFor(viewer, products.get(line.productId), products.sku(line.productId, line.skuId))
}

/** Additional response fields for a line in an activity. */
export function activityTraits(world: World, line: PurchaseLine) {
  const { orders, products } = world
  const activity = activityOf(world, line)
  if (!activity) return undefined
  const { id, type, price, maxBuy, quantity } = activity
  const span = spanOf(activity)
  return {
    price: yuan(price),
    activityType: type,
    activityProductId: id,
    activityState: hasStarted(span) && !hasEnded(span) ? (1 as const) : (0 as const),
    maxBuy,
    store: Math.min(quantity - soldOf(orders, activity), leftOf(products.sku(line.productId, line.skuId))),
  }
}

/** Refuses goods that aren't part of the activity, instead of silently selling them at another price. */
export function checkIsIn({ activities, parties }: World, { activityId, aprId, productId, skuId }: PurchaseLine) {
  if (aprId && parties.get(aprId).activityId !== activityId) throw new Refusal('活动不存在')
  if (!activityId) return
  const activity = activities.get(activityId)
  if (activity.productId !== productId || activity.skuId !== skuId) throw new Refusal('所选规格不参加该活动')
}

/**
 * Refuses goods that can't be bought. Runs when the goods are chosen and again when they are ordered. The activity's
 * purchase limit replaces the product's own.
 */
export function checkLine(world: World, line: PurchaseLine, quantity: number) {
  const { productId, skuId, userId } = line
  const activity = activityOf(world, line)
  if (activity && line.aprId) checkPlace(world, world.parties.get(line.aprId), activity, userId, quantity)
  if (activity) checkTerms(world, activity, userId, quantity)
  const most = activity && (activity.maxBuy ?? 0)
  checkPurchase(world.products.get(productId), world.products.sku(productId, skuId), quantity, most)
}

/** Refuses users who can't buy through this bargain or team. */
function checkPlace(world: World, party: Row<Party>, activity: Row<Activity>, user: number, quantity: number) {
  const isBargain = activity.type === ActivityType.bargain
  if (isBargain && party.userId !== user) throw new Refusal('只有发起人可以按底价购买')
  if (orderOf(world, party, user))
    throw new Refusal(isBargain ? '该砍价已下单，请在订单中查看' : '您已在该团中，请在订单中查看')
  if (isOver(party) || party.state !== TeamState.forming) throw new Refusal(isBargain ? '该砍价已过期' : '该团已结束')
  if (isBargain && missingOf(party, activity) > 0) throw new Refusal('还没有砍到底价')
  if (!isBargain && !freePlaces(world, party, activity)) throw new Refusal('该团参与人数已满')
  if (quantity > 1) throw new Refusal('每次限购1件')
}

export function checkTerms({ orders }: World, activity: Row<Activity>, user: number, quantity: number) {
  const { type, maxBuy } = activity
  const span = spanOf(activity)
  const left = activity.quantity - soldOf(orders, activity)
  if (type === ActivityType.newCustomer && !isNewCustomer(orders, user)) throw new Refusal('您不是新用户')
  if (!hasStarted(span)) throw new Refusal('活动还未开始')
  if (hasEnded(span)) throw new Refusal('活动已结束')
  if (left < 1) throw new Refusal('活动产品已售罄')
  if (quantity > left) throw new Refusal(`活动产品仅剩${left}件`)
  const before = maxBuy ? boughtBy(orders, activity, user) : 0
  if (maxBuy && before + quantity > maxBuy)
    throw new Refusal(`该活动每人限购${maxBuy}件${before ? `，您已购买${before}件` : ''}`)
}
