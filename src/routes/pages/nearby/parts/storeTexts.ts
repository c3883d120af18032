import { StoreType, type Merchant } from '@/types/shop'

export const storeLabels: Partial<Record<number, string>> = {
  [StoreType.home]: '归属门店',
  [StoreType.lastOrder]: '上次下单',
  [StoreType.headquarters]: '总店',
  [StoreType.smallShop]: '小店',
}

/** Distance in kilometres that the server sends if it is unknown. */
const UNKNOWN_DISTANCE_KM = 50_000

/** Formats the distance to a store: "3.46km", or metres up to one kilometre. Undefined if unknown. */
export function distanceText(
  { range = 0, mDistance = 0 }: Pick<Merchant, 'range' | 'mDistance'>,
  decimals: number,
): string | undefined {
  const kilometres = Number(range)
  if (!(kilometres > 0) || kilometres === UNKNOWN_DISTANCE_KM) return undefined
  return kilometres > 1 ? `${kilometres.toFixed(decimals)}km` : `${Math.round(Number(mDistance))}m`
}
