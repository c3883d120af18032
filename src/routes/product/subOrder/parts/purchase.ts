/** Derives the order type and the possible delivery modes from the lines of an order. */
import { deliveryModes } from '@/shop/productTexts'
import type { Code } from '@/types/account'
import { OrderType, type CartLine } from '@/types/cart'
import { DeliveryMode, OtcFlag, ShippingOption, Timeliness } from '@/types/shop'

export interface Purchase {
  orderType: number
  /** Customs require the buyer's identity. */
  isOverseas: boolean
  hasPrescription: boolean
  /** Only records can be appraised. */
  hasRecords: boolean
  /** Some goods are shipped by a supplier and can't be picked up. */
  isSupplied: boolean
  /** The freight of some goods is paid on delivery. */
  isCollect: boolean
  /** Delivery modes that all goods support. */
  ways: DeliveryMode[]
}

const { pickup, mail, sameCity, ownCourier } = DeliveryMode

type Ways = Pick<CartLine, 'isOtc' | 'deliverWay'>
const isOverseasLine = ({ isOtc }: Ways) => isOtc === OtcFlag.overseas

function waysOf(line: Ways): number[] {
  const ways = isOverseasLine(line) ? [mail] : deliveryModes(line.deliverWay)
  // The store's own courier also delivers within the city.
  return ways.includes(ownCourier) ? [...ways, sameCity] : ways
}

/** Goods without delivery modes accept those of the other goods. On their own they can be mailed or picked up. */
function commonWays(lines: Ways[]): DeliveryMode[] {
  const listedModes = lines.map(waysOf).filter((ways) => ways.length > 0)
  if (listedModes.length === 0) return [pickup, mail]
  const common = [pickup, mail, sameCity].filter((way) => listedModes.every((ways) => ways.includes(way)))
  // Goods without a common delivery mode can't be ordered together. The server's error message names the conflicting
  // product.
  return common.length > 0 ? common : [mail]
}

/** Activity, mixed and points orders keep their type, even if they contain overseas goods. */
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

const KEPT_TYPES: number[] = [
  OrderType.communityGroup,
  OrderType.flashSale,
  OrderType.team,
  OrderType.newCustomer,
  OrderType.bargain,
  OrderType.overseas,
  OrderType.points,
  OrderType.mixed,
]
/** Same-city orders become ordinary orders if another delivery mode is selected. */
export const submittedOrderType = (orderType: number, mode: DeliveryMode) =>
  mode === sameCity || KEPT_TYPES.includes(orderType) ? orderType : OrderType.ordinary
