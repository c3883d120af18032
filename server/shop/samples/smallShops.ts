import { orderTypeOf } from '../../../src/shop/orderTypes'
import { ActivityType, OrderType } from '../../../src/types/cart'
import type { World } from '../../world'
import { smallShopMarkKind } from '../smallShops'

const { flashSale, communityGroup, team, bargain } = ActivityType
const PRODUCTS = [3, 54, 51]
/** Activities that are running, that start within minutes, and that start tomorrow. */
const chosen = { [flashSale]: [201, 203, 208, 209], [communityGroup]: [101, 103, 105] }
const AT_ONCE = 3

/** Adds something of each type that a small shop can offer. */
export function addSampleSmallShop({ accounts, activities, marks }: World) {
  const owner = accounts.ableToSignIn().find(({ listShopBase }) => listShopBase)!
  // Small shops show the latest additions first, so the first id is added last.
  const show = (type: OrderType, ids: number[]) =>
    [...ids].reverse().forEach((id) => marks.add(smallShopMarkKind(type), id, owner.id))
  const firstOf = (type: ActivityType) =>
    activities
      .all()
      .filter((it) => it.type === type)
      .slice(0, AT_ONCE)
      .map(({ id }) => id)
  show(OrderType.ordinary, PRODUCTS)
  for (const type of [flashSale, communityGroup] as const) show(orderTypeOf[type], chosen[type])
  for (const type of [team, bargain]) show(orderTypeOf[type], firstOf(type))
}
