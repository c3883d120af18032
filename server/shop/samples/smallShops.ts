import { orderTypeOf } from '../../../src/shop/orderTypes'
import { ActivityType, OrderType } from '../../../src/types/cart'
import type { World } from '../../world'
import { inSmallShop } from '../smallShops'

const { flashSale, communityGroup, team, bargain } = ActivityType
const PRODUCTS = [3, 54, 51]
/** Some run, one starts within minutes, others are to come tomorrow. */
const chosen = { [flashSale]: [201, 203, 208, 209], [communityGroup]: [101, 103, 105] }
const AT_ONCE = 3

/** What the owner among the sample people sells: something of each kind that a small shop shows. */
export function addSampleSmallShop({ accounts, activities, marks }: World) {
  const owner = accounts.reachable().find(({ listShopBase }) => listShopBase)!
  // What has come last stands first.
  const show = (type: OrderType, ids: number[]) =>
    [...ids].reverse().forEach((id) => marks.add(inSmallShop(type), id, owner.id))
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
