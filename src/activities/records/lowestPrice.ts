/** Progress of a bargain towards its lowest price. Calculated in cents to avoid floating-point errors. */
import type { BargainDetail } from '@/types/activityRecordDetails'
import type { ActivityRecordHead } from '@/types/activityRecords'
import type { ActivityProduct } from '@/types/activities'
import { toCents } from '@/utils/money'

type Prices = Pick<ActivityProduct, 'orPrice' | 'money'>

const maximumReduction = ({ orPrice, money }: Prices) => Math.max(0, toCents(orPrice) - toCents(money))

/** In percent, from 0 to 100. */
export function bargainProgress({
  bargainingMoney,
  acProduc,
}: Pick<BargainDetail, 'bargainingMoney' | 'acProduc'>): number {
  const reduction = maximumReduction(acProduc)
  return reduction === 0 ? 100 : Math.min(100, Math.max(0, Math.round((toCents(bargainingMoney) / reduction) * 100)))
}
export const isAtLowestPrice = ({ bargainingMoney, acProduc }: Pick<BargainDetail, 'bargainingMoney' | 'acProduc'>) =>
  toCents(bargainingMoney) >= maximumReduction(acProduc)

/** Amount in cents that a listed bargain is still above its lowest price. */
export function centsAboveLowestPrice(
  { bargainingAmount }: Pick<ActivityRecordHead, 'bargainingAmount'>,
  activity: Prices,
): number {
  const isKnown = bargainingAmount !== undefined && bargainingAmount !== '' && Number(bargainingAmount) >= 0
  return isKnown ? toCents(bargainingAmount) : maximumReduction(activity)
}
