/** Converts the selected cart items to the parameters of the checkout page. */
import { orderTypeOf } from '@/shop/orderTypes'
import { hasSameCityDelivery } from '@/shop/productTexts'
import { OrderType, type CartLine } from '@/types/cart'
import { OtcFlag } from '@/types/shop'

const isOverseas = ({ isOtc }: CartLine) => isOtc === OtcFlag.overseas

const splitByTimeliness = (lines: CartLine[]) =>
  [lines.filter(hasSameCityDelivery), lines.filter((it) => !hasSameCityDelivery(it))] as const

/** All items of an order must come from one store. Items with timely delivery may come from a second one. */
export const hasSeveralStores = (lines: CartLine[]) =>
  splitByTimeliness(lines).some(
    (part) => new Set(part.map(({ merchantId, shopId }) => `${merchantId}/${shopId || ''}`)).size > 1,
  )

function orderTypeFor(lines: CartLine[], isPoints: boolean): OrderType {
  const activity = lines.find((it) => it.activityType)?.activityType
  if (activity)
    return lines.every((it) => it.activityType === activity)
      ? (orderTypeOf[activity] ?? OrderType.ordinary)
      : OrderType.mixed
  if (isPoints) return OrderType.points
  if (lines.some(isOverseas)) return OrderType.overseas
  return lines.some(hasSameCityDelivery) ? OrderType.timely : OrderType.ordinary
}

export function checkoutQuery(lines: CartLine[], isPoints: boolean) {
  const [timely, others] = splitByTimeliness(lines)
  return {
    ids: lines.map((it) => it.id).join(','),
    shopId: others[0]?.shopId || undefined,
    orderType: orderTypeFor(lines, isPoints),
    merchantId: (others[0] ?? timely[0])?.merchantId,
  }
}
