/** Price, limits and restrictions for goods bought in an activity. */
import { TeamState } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import { ApiError } from '../apiError'
import type { PurchaseLine } from '../shop/carts'
import { priceFor, type Viewer, toYuan } from '../shop/prices'
import { checkPurchase, availableStock } from '../shop/products'
import type { Row } from '../table'
import type { World } from '../world'
import {
  type Activity,
  quantityBoughtBy,
  hasEnded,
  hasStarted,
  isNewCustomer,
  orderedQuantity,
  currentRound,
} from './activities'
import { freePlaceCount, hasExpired, remainingCutAmount, findUserOrder, type ActivityRecord } from './activityRecords'

/** Cart or order line that may be part of an activity. `aprId` is the id of its bargain or team. */
type ActivityLine = Pick<PurchaseLine, 'activityId' | 'aprId' | 'skuId'>

/** Types of activities whose price requires a bargain or team. Without one, buyers pay the regular price. */
const TYPES_WITH_ACTIVITY_RECORD: number[] = [ActivityType.team, ActivityType.bargain]

type ActivityTables = Pick<World, 'activities' | 'activityRecords'>

/** The activity that determines the price of a cart or order line, if any. */
export function activityForLine(
  { activities, activityRecords }: ActivityTables,
  line: ActivityLine,
): Row<Activity> | undefined {
  const activity = activities.find(line.activityId)
  if (!activity || activity.skuId !== line.skuId) return undefined
  if (!TYPES_WITH_ACTIVITY_RECORD.includes(activity.type)) return activity
  return activityRecords.find(line.aprId)?.activityId === activity.id ? activity : undefined
}

/**
 * Unit price of a line: the activity's price, even if it is above the member price, otherwise the viewer's regular
 * price.
 */
export function linePrice(viewer: Viewer, line: Pick<PurchaseLine, 'productId'> & ActivityLine): number {
  const { products } = viewer.world
  const activity = activityForLine(viewer.world, line)
  return activity?.price ?? priceFor(viewer, products.get(line.productId), products.getSku(line.productId, line.skuId))
}

/** Response fields of cart lines that are bought in an activity. */
export function activityFields(world: World, line: PurchaseLine) {
  const { orders, products } = world
  const activity = activityForLine(world, line)
  if (!activity) return undefined
  const { id, type, price, maxBuy, quantity } = activity
  const round = currentRound(activity)
  return {
    price: toYuan(price),
    activityType: type,
    activityProductId: id,
    activityState: hasStarted(round) && !hasEnded(round) ? (1 as const) : (0 as const),
    maxBuy,
    store: Math.min(
      quantity - orderedQuantity(orders, activity),
      availableStock(products.getSku(line.productId, line.skuId)),
    ),
  }
}

/**
 * Throws if the line's SKU, bargain or team doesn't belong to its activity, instead of silently selling the product at
 * another price.
 */
export function checkLineMatchesActivity(
  { activities, activityRecords }: World,
  { activityId, aprId, productId, skuId }: PurchaseLine,
) {
  if (aprId && activityRecords.get(aprId).activityId !== activityId) throw new ApiError('活动不存在')
  if (!activityId) return
  const activity = activities.get(activityId)
  if (activity.productId !== productId || activity.skuId !== skuId) throw new ApiError('所选规格不参加该活动')
}

/**
 * Throws if the line's product can't be bought in this quantity. Call it when a line is created or changed, and again
 * when it is ordered. In an activity, the activity's purchase limit replaces that of the product.
 */
export function checkLine(world: World, line: PurchaseLine, quantity: number) {
  const { productId, skuId, userId } = line
  const activity = activityForLine(world, line)
  if (activity && line.aprId)
    checkActivityRecord(world, world.activityRecords.get(line.aprId), activity, userId, quantity)
  if (activity) checkTerms(world, activity, userId, quantity)
  // 0 means no limit; undefined means that the product's own limit applies.
  const maxQuantity = activity && (activity.maxBuy ?? 0)
  checkPurchase(world.products.get(productId), world.products.getSku(productId, skuId), quantity, maxQuantity)
}

function checkActivityRecord(
  world: World,
  activityRecord: Row<ActivityRecord>,
  activity: Row<Activity>,
  userId: number,
  quantity: number,
) {
  const isBargain = activity.type === ActivityType.bargain
  if (isBargain && activityRecord.userId !== userId) throw new ApiError('只有发起人可以按底价购买')
  if (findUserOrder(world, activityRecord, userId))
    throw new ApiError(isBargain ? '该砍价已下单，请在订单中查看' : '您已在该团中，请在订单中查看')
  if (hasExpired(activityRecord) || activityRecord.state !== TeamState.forming)
    throw new ApiError(isBargain ? '该砍价已过期' : '该团已结束')
  if (isBargain && remainingCutAmount(activityRecord, activity) > 0) throw new ApiError('还没有砍到底价')
  if (!isBargain && !freePlaceCount(world, activityRecord, activity)) throw new ApiError('该团参与人数已满')
  if (quantity > 1) throw new ApiError('每次限购1件')
}

/** Throws if the activity isn't running, or doesn't allow the user to buy this quantity. */
export function checkTerms({ orders }: World, activity: Row<Activity>, userId: number, quantity: number) {
  const { type, maxBuy } = activity
  const round = currentRound(activity)
  const remaining = activity.quantity - orderedQuantity(orders, activity)
  if (type === ActivityType.newCustomer && !isNewCustomer(orders, userId)) throw new ApiError('您不是新用户')
  if (!hasStarted(round)) throw new ApiError('活动还未开始')
  if (hasEnded(round)) throw new ApiError('活动已结束')
  if (remaining < 1) throw new ApiError('活动产品已售罄')
  if (quantity > remaining) throw new ApiError(`活动产品仅剩${remaining}件`)
  const alreadyBought = maxBuy ? quantityBoughtBy(orders, activity, userId) : 0
  if (maxBuy && alreadyBought + quantity > maxBuy)
    throw new ApiError(`该活动每人限购${maxBuy}件${alreadyBought ? `，您已购买${alreadyBought}件` : ''}`)
}
