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
  boughtQuantity,
  hasEnded,
  hasStarted,
  isNewCustomer,
  soldQuantity,
  currentRound,
} from './activities'
import { freePlaceCount, hasExpired, remainingCutAmount, findUserOrder, type ActivityRecord } from './activityRecords'

type ActivityLine = Pick<PurchaseLine, 'activityId' | 'aprId' | 'skuId'>

/** Activities whose price requires a team or bargain. Without one, buyers pay the regular price. */
const TYPES_WITH_ACTIVITY_RECORD: number[] = [ActivityType.team, ActivityType.bargain]

type ActivityTables = Pick<World, 'activities' | 'activityRecords'>

/** The activity that determines the price of a cart or order line, if any. */
export function activityForLine(
  { activities, activityRecords }: ActivityTables,
  line: ActivityLine,
): Row<Activity> | undefined {
  const activity = activities.find(line.activityId)
  if (!activity || activity.skuId !== line.skuId) return undefined
  const needsActivityRecord = TYPES_WITH_ACTIVITY_RECORD.includes(activity.type)
  return needsActivityRecord && activityRecords.find(line.aprId)?.activityId !== activity.id ? undefined : activity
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
      quantity - soldQuantity(orders, activity),
      availableStock(products.getSku(line.productId, line.skuId)),
    ),
  }
}

/** Throws if the SKU isn't part of the requested activity, instead of silently selling it at another price. */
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
 * Throws if the goods can't be bought in this quantity. Call it when they are added to a purchase and again when they
 * are ordered. The activity's purchase limit replaces that of the product.
 */
export function checkLine(world: World, line: PurchaseLine, quantity: number) {
  const { productId, skuId, userId } = line
  const activity = activityForLine(world, line)
  if (activity && line.aprId)
    checkActivityRecord(world, world.activityRecords.get(line.aprId), activity, userId, quantity)
  if (activity) checkTerms(world, activity, userId, quantity)
  const maxQuantity = activity && (activity.maxBuy ?? 0)
  checkPurchase(world.products.get(productId), world.products.getSku(productId, skuId), quantity, maxQuantity)
}

/** Throws if the user can't buy through this bargain or team. */
function checkActivityRecord(
  world: World,
  activityRecord: Row<ActivityRecord>,
  activity: Row<Activity>,
  user: number,
  quantity: number,
) {
  const isBargain = activity.type === ActivityType.bargain
  if (isBargain && activityRecord.userId !== user) throw new ApiError('只有发起人可以按底价购买')
  if (findUserOrder(world, activityRecord, user))
    throw new ApiError(isBargain ? '该砍价已下单，请在订单中查看' : '您已在该团中，请在订单中查看')
  if (hasExpired(activityRecord) || activityRecord.state !== TeamState.forming)
    throw new ApiError(isBargain ? '该砍价已过期' : '该团已结束')
  if (isBargain && remainingCutAmount(activityRecord, activity) > 0) throw new ApiError('还没有砍到底价')
  if (!isBargain && !freePlaceCount(world, activityRecord, activity)) throw new ApiError('该团参与人数已满')
  if (quantity > 1) throw new ApiError('每次限购1件')
}

export function checkTerms({ orders }: World, activity: Row<Activity>, user: number, quantity: number) {
  const { type, maxBuy } = activity
  const round = currentRound(activity)
  const remaining = activity.quantity - soldQuantity(orders, activity)
  if (type === ActivityType.newCustomer && !isNewCustomer(orders, user)) throw new ApiError('您不是新用户')
  if (!hasStarted(round)) throw new ApiError('活动还未开始')
  if (hasEnded(round)) throw new ApiError('活动已结束')
  if (remaining < 1) throw new ApiError('活动产品已售罄')
  if (quantity > remaining) throw new ApiError(`活动产品仅剩${remaining}件`)
  const alreadyBought = maxBuy ? boughtQuantity(orders, activity, user) : 0
  if (maxBuy && alreadyBought + quantity > maxBuy)
    throw new ApiError(`该活动每人限购${maxBuy}件${alreadyBought ? `，您已购买${alreadyBought}件` : ''}`)
}
