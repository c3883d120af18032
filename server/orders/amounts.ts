/** Calculates what an order costs. All amounts are in whole cents. */
import { AppraisalType } from '../../src/types/checkout'
import { AUTHENTICITY_FEE_RULE } from '../../src/types/coupon'
import { ShippingOption } from '../../src/types/shop'
import { toCents } from '../../src/utils/money'
import { serverConfig } from '../operator/settings'
import type { CouponDefinition } from '../shop/coupons'
import { type Goods, total } from '../shop/products'
import type { Row } from '../table'

/** Product that is being ordered. `price` is the buyer's unit price in cents. */
export interface PricedLine {
  goods: Row<Goods>
  price: number
  quantity: number
  /** Id of the activity whose price applies. */
  activityId?: number
}

export const totalPrice = (lines: PricedLine[]) => total(lines.map(({ price, quantity }) => price * quantity))

const DEFAULT_POSTAGE_CENTS = 1000
const REMOTE_REGIONS = /^(新疆|西藏|青海|内蒙古)/
const REMOTE_SURCHARGE_CENTS = 800
const APPRAISAL_POSTAGE_CENTS = 1500

/**
 * Shipping cost of one supplier's parcel: the highest among its products, plus a surcharge for remote regions. Parcels
 * worth at least `Free_Shipping` are free.
 */
function parcelPostage(lines: PricedLine[], address: string): number {
  if (totalPrice(lines) >= toCents(serverConfig.Free_Shipping)) return 0
  // Excludes products with free shipping, and those for which the buyer pays the courier.
  const chargedLines = lines.filter(
    ({ goods: { terms } }) => terms.isPostage !== 1 && terms.expressCompany !== ShippingOption.collect,
  )
  if (chargedLines.length === 0) return 0
  const highestPostage = Math.max(
    ...chargedLines.map(({ goods: { terms } }) =>
      terms.postMoney === undefined ? DEFAULT_POSTAGE_CENTS : toCents(terms.postMoney),
    ),
  )
  return highestPostage + (REMOTE_REGIONS.test(address) ? REMOTE_SURCHARGE_CENTS : 0)
}

export const canBeAppraised = ({ goods }: PricedLine) => Boolean(goods.recordLibraryId)

/** Shipping costs to an address, and the additional costs of shipping via the appraisal centre. */
export function shippingCosts(lines: PricedLine[], address: string, appraisalType: number) {
  const parcels = [...new Set(lines.map(({ goods }) => goods.supplierId))].map((id) =>
    lines.filter(({ goods }) => goods.supplierId === id),
  )
  return {
    postage: total(parcels.map((parcel) => parcelPostage(parcel, address))),
    appraisalPostage: appraisalType
      ? parcels.filter((parcel) => parcel.some(canBeAppraised)).length * APPRAISAL_POSTAGE_CENTS
      : 0,
  }
}

const APPRAISAL_FEE_CENTS = { defects: 1000, authenticity: 2000 }
const PROMOTIONAL_FEE_FACTOR = 0.5

/**
 * Returns the fee for each check of an appraisal. Fees waived by `coupons` are 0. `promotional` contains the reduced
 * fees during a promotion.
 */
export function appraisalFees(recordCount: number, appraisalType: number, coupons: CouponDefinition[]) {
  const rules = coupons.flatMap(({ ruleList = [] }) => ruleList.map(({ value }) => value))
  const waivedFees = rules.map((rule) => (rule === AUTHENTICITY_FEE_RULE ? 'authenticity' : 'defects'))
  const feeFor = (check: keyof typeof APPRAISAL_FEE_CENTS, typeWithoutCheck: number) =>
    appraisalType && appraisalType !== typeWithoutCheck && !waivedFees.includes(check)
      ? APPRAISAL_FEE_CENTS[check] * recordCount
      : 0
  const fullFees = {
    defects: feeFor('defects', AppraisalType.authenticity),
    authenticity: feeFor('authenticity', AppraisalType.defects),
  }
  return {
    ...fullFees,
    promotional: {
      defects: fullFees.defects * PROMOTIONAL_FEE_FACTOR,
      authenticity: fullFees.authenticity * PROMOTIONAL_FEE_FACTOR,
    },
  }
}

export const isFeePromotionActive = () => Number(serverConfig.IS_EXEMPT_FEE) === 1
