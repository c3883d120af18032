/** Derives properties of an order, such as its type and delivery modes, from its lines. */
import { isRecordCopy } from '@/shop/productKinds'
import { deliveryModes } from '@/shop/productTexts'
import type { Code } from '@/types/account'
import { OrderType, type CartLine } from '@/types/cart'
import { DeliveryMode, OtcFlag, ShippingOption, Timeliness } from '@/types/shop'

export interface Purchase {
  orderType: number
  /** Contains goods from abroad, for which customs require the buyer's identity. */
  isOverseas: boolean
  hasPrescription: boolean
  /** Contains records, the only goods that can be appraised. */
  hasRecords: boolean
  /** Some goods are shipped by their seller and can't be picked up. */
  hasSupplierGoods: boolean
  hasFreightOnDelivery: boolean
  /** Delivery modes that all goods have in common; only `mail` if there are none. */
  commonModes: DeliveryMode[]
}

const { pickup, mail, sameCity, ownCourier } = DeliveryMode

type DeliveryFields = Pick<CartLine, 'isOtc' | 'deliverWay'>
const isOverseasLine = ({ isOtc }: DeliveryFields) => isOtc === OtcFlag.overseas

function supportedModes(line: DeliveryFields): number[] {
  const modes = isOverseasLine(line) ? [mail] : deliveryModes(line.deliverWay)
  // The store's own courier also delivers within the city.
  return modes.includes(ownCourier) ? [...modes, sameCity] : modes
}

/** Goods without delivery modes accept those of the other goods. On their own they can be mailed or picked up. */
function findCommonModes(lines: DeliveryFields[]): DeliveryMode[] {
  const listedModes = lines.map(supportedModes).filter((modes) => modes.length > 0)
  if (listedModes.length === 0) return [pickup, mail]
  const common = [pickup, mail, sameCity].filter((mode) => listedModes.every((modes) => modes.includes(mode)))
  // If the goods have no common mode, the server rejects the order. Its error message names the conflicting product.
  return common.length > 0 ? common : [mail]
}

function findOrderModes(lines: DeliveryFields[], orderType: number, isOverseas: boolean): DeliveryMode[] {
  if (isOverseas) return [mail]
  return orderType === OrderType.communityGroup ? [pickup] : findCommonModes(lines)
}

/** Order types that depend neither on the delivery mode nor on overseas goods. */
const FIXED_TYPES: number[] = [
  OrderType.communityGroup,
  OrderType.flashSale,
  OrderType.team,
  OrderType.newCustomer,
  OrderType.bargain,
  OrderType.overseas,
  OrderType.points,
  OrderType.mixed,
]

export function toPurchase(lines: CartLine[], type: Code): Purchase {
  const orderType = Number(type)
  const hasOverseasGoods = lines.some(isOverseasLine)
  const isOverseas = hasOverseasGoods || orderType === OrderType.overseas
  return {
    orderType: hasOverseasGoods && !FIXED_TYPES.includes(orderType) ? OrderType.overseas : orderType,
    isOverseas,
    hasPrescription: lines.some(({ isOtc }) => isOtc === OtcFlag.prescription),
    hasRecords: lines.some(isRecordCopy),
    hasSupplierGoods: lines.some(({ isTimely }) => isTimely === Timeliness.bySupplier),
    hasFreightOnDelivery: lines.some(
      ({ productToLibrary }) => Number(productToLibrary?.expressCompany) === ShippingOption.collect,
    ),
    commonModes: findOrderModes(lines, orderType, isOverseas),
  }
}

/** Order type to submit. Same-city orders become ordinary orders if the buyer selects another delivery mode. */
export const submittedOrderType = (orderType: number, mode: DeliveryMode) =>
  mode === sameCity || FIXED_TYPES.includes(orderType) ? orderType : OrderType.ordinary
