import { orderTypeByActivity } from '@/shop/orderTypes'
import { hasSameCityDelivery } from '@/shop/productTexts'
import { OrderType, type CartLine } from '@/types/cart'
import { OtcFlag } from '@/types/shop'

const isOverseas = ({ isOtc }: CartLine) => isOtc === OtcFlag.overseas

const splitBySameCityDelivery = (lines: CartLine[]) =>
  [lines.filter(hasSameCityDelivery), lines.filter((it) => !hasSameCityDelivery(it))] as const

/** An order can contain items with same-city delivery from one store, and other items from one store. */
export const hasTooManyStores = (lines: CartLine[]) =>
  splitBySameCityDelivery(lines).some(
    (part) => new Set(part.map(({ merchantId, shopId }) => `${merchantId}/${shopId || ''}`)).size > 1,
  )

function orderTypeFor(lines: CartLine[], isPointsCart: boolean): OrderType {
  const activityType = lines.find((it) => it.activityType)?.activityType
  if (activityType)
    return lines.every((it) => it.activityType === activityType)
      ? (orderTypeByActivity[activityType] ?? OrderType.ordinary)
      : OrderType.mixed
  if (isPointsCart) return OrderType.points
  if (lines.some(isOverseas)) return OrderType.overseas
  return lines.some(hasSameCityDelivery) ? OrderType.timely : OrderType.ordinary
}

export function checkoutQuery(lines: CartLine[], isPointsCart: boolean) {
  const [sameCityLines, others] = splitBySameCityDelivery(lines)
  return {
    ids: lines.map((it) => it.id).join(','),
    shopId: others[0]?.shopId || undefined,
    orderType: orderTypeFor(lines, isPointsCart),
    merchantId: (others[0] ?? sameCityLines[0])?.merchantId,
  }
}
