/** What follows from the lines of an order: what kind of purchase it is, and how the goods can reach the buyer. */
import { deliveryWays } from '@/shop/productTexts'
import type { Code } from '@/types/account'
import { OrderType, type CartLine } from '@/types/cart'
import { DeliveryMode, OtcFlag, ShippingOption, Timeliness } from '@/types/shop'

export interface Purchase {
  orderType: number
  /** The customs want to know who buys. */
  isOverseas: boolean
  hasPrescription: boolean
  /** Records can be appraised before they are sent. */
  hasRecords: boolean
  /** Some goods come from a supplier, from whom nothing can be picked up. */
  isSupplied: boolean
  /** The freight of some goods is paid on delivery. */
  isCollect: boolean
  /** The ways that all goods have in common. */
  ways: DeliveryMode[]
}

const { pickup, mail, sameCity, ownCourier } = DeliveryMode

type Ways = Pick<CartLine, 'isOtc' | 'deliverWay'>
const isOverseasLine = ({ isOtc }: Ways) => isOtc === OtcFlag.overseas

function waysOf(line: Ways): number[] {
  const ways = isOverseasLine(line) ? [mail] : deliveryWays(line.deliverWay)
  // The store's own courier delivers within the city too.
  return ways.includes(ownCourier) ? [...ways, sameCity] : ways
}

/** Goods that name no way go by any that the others have; alone they are sent or picked up. */
function commonWays(lines: Ways[]): DeliveryMode[] {
  const named = lines.map(waysOf).filter((ways) => ways.length > 0)
  if (named.length === 0) return [pickup, mail]
  const common = [pickup, mail, sameCity].filter((way) => named.every((ways) => ways.includes(way)))
  // Goods without a common way can't be ordered together. The server says which of them is in the way.
  return common.length > 0 ? common : [mail]
}

/** An activity's goods, a team's, those of a bargain and those that cost points are ordered as such wherever they come from. */
export function purchaseOf(lines: CartLine[], type: Code, isActivity = false): Purchase {
  const orderType = Number(type)
  const overseas = lines.some(isOverseasLine)
  const keepsType = isActivity || orderType === OrderType.mixed || orderType === OrderType.points
  const isOverseas = overseas || orderType === OrderType.overseas
  return {
    orderType: overseas && !keepsType ? OrderType.overseas : orderType,
    isOverseas,
    hasPrescription: lines.some(({ isOtc }) => isOtc === OtcFlag.prescription),
    hasRecords: lines.some(({ isPeriphery }) => isPeriphery === 1),
    isSupplied: lines.some(({ isTimely }) => isTimely === Timeliness.bySupplier),
    isCollect: lines.some(
      ({ productToLibrary }) => Number(productToLibrary?.expressCompany) === ShippingOption.collect,
    ),
    ways: orderType === OrderType.communityGroup ? [pickup] : isOverseas ? [mail] : commonWays(lines),
  }
}

const KEPT: number[] = [
  OrderType.communityGroup,
  OrderType.flashSale,
  OrderType.team,
  OrderType.newCustomer,
  OrderType.bargain,
  OrderType.overseas,
  OrderType.points,
  OrderType.mixed,
]
/** An order of same-city goods that don't go that way is an ordinary one. */
export const sentType = (orderType: number, mode: DeliveryMode) =>
  mode === sameCity || KEPT.includes(orderType) ? orderType : OrderType.ordinary
