/** What lists and pages of the shop say about goods. Each layout takes from here what it has room for. */
import { joined } from '@/catalogue/entryTexts'
import { artistLine, versionTitle, type RecordTitle } from '@/catalogue/recordNames'
import type { Code, Money } from '@/types/account'
import { DeliveryMode, type Product, type ProductDetail, type Specification } from '@/types/shop'
import { localDate, serverNow } from '@/utils/dates'
import { listFromJson } from '@/utils/json'
import { cents, money } from '@/utils/money'

/** The record of which goods are a copy; other goods have none. */
const recordOf = ({ isPeriphery, record }: Pick<Product, 'isPeriphery' | 'record'>) =>
  isPeriphery === 1 ? record : undefined

/** A copy bears the name of its record. */
export function productName(product: Pick<Product, 'isPeriphery' | 'record' | 'title'>): RecordTitle {
  const record = recordOf(product)
  return record ? versionTitle(record) : { title: product.title, others: [] }
}

/** Under the name: the artist of a copy, the category of other goods. */
export function productLine(product: Pick<Product, 'isPeriphery' | 'record' | 'categoryNames'>): string {
  const record = recordOf(product)
  const category = product.categoryNames?.[0]
  return record ? artistLine(record) : joined([category?.pName, category?.name], '>')
}

/** Goods that aren't there yet. */
interface Planned {
  estimatedDeliveryTime?: string
  estimatedDeliveryTimeStr?: string
}

/** Whether a planned date is still to come; one that can't be read is. */
const isAhead = (date?: string) => Boolean(date) && !(localDate(date!).getTime() < serverNow().getTime())

/** Whether goods are sold before they are there: they carry the badge "预售" until the planned date. */
export const isPresale = ({ estimatedDeliveryTime, estimatedDeliveryTimeStr }: Planned) =>
  Boolean(estimatedDeliveryTimeStr) && isAhead(estimatedDeliveryTime)

/** "2025年03月20日前发货", as long as that lies ahead. */
export function shipsBefore({ estimatedDeliveryTime = '' }: Planned): string | undefined {
  if (!isAhead(estimatedDeliveryTime)) return undefined
  const [year, month, day] = estimatedDeliveryTime.slice(0, 10).split('-')
  return `${year}年${month}月${day}日前发货`
}

/** The old price, where it lies above the one that holds. */
export const priceBefore = ({
  marketPrice,
  salePrice,
}: Pick<Product, 'marketPrice' | 'salePrice'>): Money | undefined =>
  cents(marketPrice) > cents(salePrice) ? marketPrice : undefined

/** What the user earns by recommending goods. */
export function commission({
  isMeCommission,
  oneCommission,
  twoCommission,
}: Pick<ProductDetail, 'isMeCommission' | 'oneCommission' | 'twoCommission'>): Money | undefined {
  const figure = isMeCommission === 1 ? twoCommission : oneCommission
  return cents(figure) > 0 ? figure : undefined
}

/** What members pay, where it is less: by their level, and by the offer on the product. Often that is the same. */
export function memberPrices({
  actualPrice,
  membersPrice,
  salePrice,
}: Pick<Product, 'actualPrice' | 'membersPrice' | 'salePrice'>): string[] {
  const less = [actualPrice, membersPrice].filter((price) => price != null && cents(price) < cents(salePrice))
  return [...new Set(less.map(money))]
}

const ways: Record<number, string> = {
  [DeliveryMode.pickup]: '自提',
  [DeliveryMode.mail]: '邮寄',
  [DeliveryMode.sameCity]: '同城配送',
  [DeliveryMode.ownCourier]: '自主配送',
}

/** The ways in which goods can be delivered, from the JSON text that products and cart lines carry. */
export const deliveryWays = (deliverWay?: string | null): number[] => listFromJson<Code>(deliverWay).map(Number)
export const wayNames = (codes: number[]): string[] => codes.flatMap((code) => ways[code] ?? [])

/** Goods that come within the city bear the badge "及时达". */
export const isTimely = ({ deliverWay }: { deliverWay?: string | null }) =>
  deliveryWays(deliverWay).includes(DeliveryMode.sameCity)

/** The chosen specifications as one text. */
export const specsText = (specs: Specification[] = []) =>
  joined(
    specs.map((it) => it.value),
    ' ',
  )
