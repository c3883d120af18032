/** How far a bargain has come on its way to the lowest price, in whole cents: yuan with decimals never quite meet. */
import type { BargainDetail } from '@/types/activityRecordDetails'
import type { RecordHead } from '@/types/activityRecords'
import type { ActivityProduct } from '@/types/activities'
import { cents } from '@/utils/money'

type Prices = Pick<ActivityProduct, 'orPrice' | 'money'>

const spanOf = ({ orPrice, money }: Prices) => Math.max(0, cents(orPrice) - cents(money))

/** In percent, as far as the bar goes. */
export function progress({ bargainingMoney, acProduc }: Pick<BargainDetail, 'bargainingMoney' | 'acProduc'>): number {
  const span = spanOf(acProduc)
  return span === 0 ? 100 : Math.min(100, Math.max(0, Math.round((cents(bargainingMoney) / span) * 100)))
}
export const isAtFloor = ({ bargainingMoney, acProduc }: Pick<BargainDetail, 'bargainingMoney' | 'acProduc'>) =>
  cents(bargainingMoney) >= spanOf(acProduc)

/** What a listed bargain still lacks, in cents. */
export function missing({ bargainingAmount }: Pick<RecordHead, 'bargainingAmount'>, act: Prices): number {
  const isKnown = bargainingAmount !== undefined && bargainingAmount !== '' && Number(bargainingAmount) >= 0
  return isKnown ? cents(bargainingAmount) : spanOf(act)
}
