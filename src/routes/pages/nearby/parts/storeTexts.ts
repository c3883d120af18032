import { StoreType, type Merchant } from '@/types/shop'

/** Whose store it is to the user. */
export const storeLabels: Partial<Record<number, string>> = {
  [StoreType.home]: '归属门店',
  [StoreType.lastOrder]: '上次下单',
  [StoreType.head]: '总店',
  [StoreType.smallShop]: '小店',
}

/** In this place the server has no distance. */
const UNKNOWN = 50_000

/** How far away a store is: "3.46km", up to a kilometre in metres. */
export function distanceText(
  { range = 0, mDistance = 0 }: Pick<Merchant, 'range' | 'mDistance'>,
  decimals: number,
): string | undefined {
  const kilometres = Number(range)
  if (!(kilometres > 0) || kilometres === UNKNOWN) return undefined
  return kilometres > 1 ? `${kilometres.toFixed(decimals)}km` : `${Math.round(Number(mDistance))}m`
}
