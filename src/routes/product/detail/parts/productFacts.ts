import { AppraisalType } from '@/types/checkout'
import { ShippingOption, type Product, type ProductDetail, type ConditionAndTerms } from '@/types/shop'
import { toCents, formatCents } from '@/utils/money'

export function memberPricing({
  salePrice,
  actualPrice,
  membersPrice,
}: Pick<Product, 'salePrice' | 'actualPrice' | 'membersPrice'>) {
  if (membersPrice == null) return undefined
  const price = toCents(actualPrice) < toCents(salePrice) ? actualPrice : membersPrice
  return { price, saving: formatCents(Math.max(0, toCents(salePrice) - toCents(price))) }
}

const shippingNames: Record<number, string> = {
  [ShippingOption.collect]: '顺丰到付',
  [ShippingOption.ordinary]: '普通快递',
  [ShippingOption.express]: '顺丰快递',
}

function freightText({ isPostage, expressCompany = 0, postMoney }: ConditionAndTerms): string {
  if (isPostage === 1) return Number(expressCompany) === ShippingOption.express ? '顺丰包邮' : '普快包邮'
  // Freight that the buyer pays on delivery (`collect`) isn't known in advance.
  const freight = expressCompany > ShippingOption.collect ? `，运费${postMoney ?? 0}元` : ''
  return expressCompany in shippingNames ? shippingNames[expressCompany] + freight : ''
}

/** Labels for shipping and for the appraisals that the seller pays for. */
export function serviceLabels(terms: ConditionAndTerms = {}): string[] {
  const { defects, authenticity, both } = AppraisalType
  const appraisal = terms.isSellerFreight === 1 ? terms.appraisalType : AppraisalType.none
  return [
    freightText(terms),
    appraisal === defects || appraisal === both ? '瑕疵鉴定' : '',
    appraisal === authenticity || appraisal === both ? '真伪鉴定' : '',
  ].filter(Boolean)
}

/**
 * Part of a record copy with its own grade: the disc or the sleeve. Names of response fields about the grade start with
 * it.
 */
export type GradedPart = 'record' | 'coat'

/** Explanation of a copy's grade as HTML. Vinyl records have their own texts, in fields ending with `One`. */
export function gradeText({ categoryNames = [], productToLibrary = {} }: ProductDetail, part: GradedPart): string {
  const isVinyl = categoryNames.some(({ name, pName }) => `${pName}${name}`.includes('黑胶'))
  return productToLibrary[`${part}RatingContent${isVinyl ? 'One' : ''}`] ?? ''
}
