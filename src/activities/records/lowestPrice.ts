/** Progress of a bargain from its starting price (`orPrice`) to its lowest price (`money`). */
import type { BargainDetail } from '@/types/activityRecordDetails'
import type { ActivityRecordHead } from '@/types/activityRecords'
import type { ActivityProduct } from '@/types/activities'
import { toCents } from '@/utils/money'

type Prices = Pick<ActivityProduct, 'orPrice' | 'money'>

const maxReductionInCents = ({ orPrice, money }: Prices) => Math.max(0, toCents(orPrice) - toCents(money))

/** `bargainingMoney` is the amount by which the price has been cut. */
type ReducedBargain = Pick<BargainDetail, 'bargainingMoney' | 'acProduc'>

/** Returns the progress in percent, from 0 to 100. */
export function bargainProgress({ bargainingMoney, acProduc }: ReducedBargain): number {
  const maxReduction = maxReductionInCents(acProduc)
  if (maxReduction === 0) return 100
  return Math.min(100, Math.max(0, Math.round((toCents(bargainingMoney) / maxReduction) * 100)))
}
export const isAtLowestPrice = ({ bargainingMoney, acProduc }: ReducedBargain) =>
  toCents(bargainingMoney) >= maxReductionInCents(acProduc)

/**
 * Returns how far the price of a listed bargain is above its lowest price. `bargainingAmount` is that amount; it is
 * absent, empty or negative if nothing has been cut yet.
 */
export function centsAboveLowestPrice(
  { bargainingAmount }: Pick<ActivityRecordHead, 'bargainingAmount'>,
  activity: Prices,
): number {
  const hasBeenCut = bargainingAmount !== undefined && bargainingAmount !== '' && Number(bargainingAmount) >= 0
  return hasBeenCut ? toCents(bargainingAmount) : maxReductionInCents(activity)
}
