import { orderTypeByActivity } from '../../../src/shop/orderTypes'
import { ActivityType, OrderType } from '../../../src/types/cart'
import type { World } from '../../world'
import { smallShopMarkKind } from '../smallShops'

const { flashSale, communityGroup, team, bargain } = ActivityType
const PRODUCT_IDS = [3, 54, 51]
/** Activities that are running, that start within minutes, and that start tomorrow. */
const activityIds = { [flashSale]: [201, 203, 208, 209], [communityGroup]: [101, 103, 105] }
const ACTIVITY_COUNT = 3

/** Adds something of each type that a small shop can offer. */
export function addSampleSmallShop({ accounts, activities, marks }: World) {
  const owner = accounts.ableToSignIn().find(({ listShopBase }) => listShopBase)!
  // Small shops show the latest additions first, so the first id is added last.
  const addItems = (type: OrderType, ids: number[]) =>
    [...ids].reverse().forEach((id) => marks.add(smallShopMarkKind(type), id, owner.id))
  const firstOf = (type: ActivityType) =>
    activities
      .all()
      .filter((it) => it.type === type)
      .slice(0, ACTIVITY_COUNT)
      .map(({ id }) => id)
  addItems(OrderType.ordinary, PRODUCT_IDS)
  for (const type of [flashSale, communityGroup] as const) addItems(orderTypeByActivity[type], activityIds[type])
  for (const type of [team, bargain]) addItems(orderTypeByActivity[type], firstOf(type))
}
