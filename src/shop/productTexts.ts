import { joinNonEmpty } from '@/catalogue/entryTexts'
import { mainArtistText, versionTitle, type EntryTitle } from '@/catalogue/recordNames'
import type { Code, Money } from '@/types/account'
import { DeliveryMode, type Product, type ProductDetail, type Specification } from '@/types/shop'
import { parseTimestamp, serverNow } from '@/utils/dates'
import { listFromJson } from '@/utils/json'
import { isRecordCopy } from './productKinds'
import { toCents, formatMoney } from '@/utils/money'

const recordOf = (product: Pick<Product, 'isPeriphery' | 'record'>) =>
  isRecordCopy(product) ? product.record : undefined

export function productName(product: Pick<Product, 'isPeriphery' | 'record' | 'title'>): EntryTitle {
  const record = recordOf(product)
  return record ? versionTitle(record) : { title: product.title, otherNames: [] }
}

/** Line below the name: the artist of a record, the category of other goods. */
export function productSubtitle(product: Pick<Product, 'isPeriphery' | 'record' | 'categoryNames'>): string {
  const record = recordOf(product)
  const category = product.categoryNames?.[0]
  return record ? mainArtistText(record) : joinNonEmpty([category?.pName, category?.name], '>')
}

/** Planned shipping date of goods that aren't in stock yet. */
interface PlannedShipping {
  estimatedDeliveryTime?: string
  estimatedDeliveryTimeStr?: string
}

/** Unreadable dates count as future dates. */
const isFuture = (date?: string) => Boolean(date) && !(parseTimestamp(date!).getTime() < serverNow().getTime())

/** Whether to show the badge "预售". It disappears on the planned shipping date, if that is known. */
export const isPresale = ({ estimatedDeliveryTime, estimatedDeliveryTimeStr }: PlannedShipping) =>
  Boolean(estimatedDeliveryTimeStr) && (!estimatedDeliveryTime || isFuture(estimatedDeliveryTime))

/** "2025年03月20日前发货", or undefined from that date on. */
export function shippingDeadline({ estimatedDeliveryTime = '' }: PlannedShipping): string | undefined {
  if (!isFuture(estimatedDeliveryTime)) return undefined
  const [year, month, day] = estimatedDeliveryTime.slice(0, 10).split('-')
  return `${year}年${month}月${day}日前发货`
}

/** The original price, if it is higher than the sale price. */
export const originalPrice = ({
  marketPrice,
  salePrice,
}: Pick<Product, 'marketPrice' | 'salePrice'>): Money | undefined =>
  toCents(marketPrice) > toCents(salePrice) ? marketPrice : undefined

/** What the user earns by recommending the product; undefined if that is nothing. */
export function commission({
  isMeCommission,
  oneCommission,
  twoCommission,
}: Pick<ProductDetail, 'isMeCommission' | 'oneCommission' | 'twoCommission'>): Money | undefined {
  const amount = Number(isMeCommission) === 1 ? twoCommission : oneCommission
  return toCents(amount) > 0 ? amount : undefined
}

/** The user's own price and the price for members, if they are below the sale price; one price if both are equal. */
export function memberPrices({
  actualPrice,
  membersPrice,
  salePrice,
}: Pick<Product, 'actualPrice' | 'membersPrice' | 'salePrice'>): string[] {
  const lowerPrices = [actualPrice, membersPrice].filter(
    (price) => price != null && toCents(price) < toCents(salePrice),
  )
  return [...new Set(lowerPrices.map(formatMoney))]
}

const modeNames: Record<number, string> = {
  [DeliveryMode.pickup]: '自提',
  [DeliveryMode.mail]: '邮寄',
  [DeliveryMode.sameCity]: '同城配送',
  [DeliveryMode.ownCourier]: '自主配送',
}

/** Parses the delivery modes, which products and cart lines contain as JSON text. */
export const deliveryModes = (deliverWay?: string | null): number[] => listFromJson<Code>(deliverWay).map(Number)
export const deliveryModeNames = (codes: number[]): string[] => codes.flatMap((code) => modeNames[code] ?? [])

/** Goods with same-city delivery show the badge "及时达". */
export const hasSameCityDelivery = ({ deliverWay }: { deliverWay?: string | null }) =>
  deliveryModes(deliverWay).includes(DeliveryMode.sameCity)

export const specsText = (specs: Specification[] = []) =>
  joinNonEmpty(
    specs.map((it) => it.value),
    ' ',
  )
