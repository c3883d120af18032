/** Appraisal options of a record listing: whether the seller pays, and the shipping to the appraisal centre. */
import { appraisalOptions } from '@/shop/appraisalOptions'
import type { Money } from '@/types/account'
import { AppraisalType } from '@/types/checkout'
import type { AppraisalShippingCosts, ListingDraft, StoredListing } from '@/types/consignment'
import { ShippingOption } from '@/types/shop'
import { flagOf } from '../../parts/sale'

export const serviceOptions = appraisalOptions.map(({ label, value }) => ({ id: value, name: label }))
const { ordinary, express } = ShippingOption

export interface Appraisal {
  isPaidBySeller: boolean
  serviceIds: number[]
  /** Courier to the appraisal centre, one of `ShippingOption`. */
  courierId: number
  /** What this courier charges. */
  fee?: Money
}

/** Returns the shipping options to the appraisal centre, with their current fees. */
export const couriersOf = ({ FREIGHT_2, FREIGHT_3 }: AppraisalShippingCosts) => [
  { id: ordinary, name: '普通快递', fee: FREIGHT_2 },
  { id: express, name: '顺丰快递', fee: FREIGHT_3 },
]

const serviceIdsOf = (type: unknown) =>
  Number(type) === AppraisalType.both
    ? serviceOptions.map(({ id }) => id)
    : serviceOptions.map(({ id }) => id).filter((id) => id === Number(type))

export function appraisalOf(fees: AppraisalShippingCosts, listing?: StoredListing): Appraisal {
  const { twoExpressCompany, twoPostMoney } = listing?.productLibrary ?? {}
  const options = couriersOf(fees)
  const courier = options.find(({ id }) => id === Number(twoExpressCompany)) ?? options[0]!
  return {
    isPaidBySeller: flagOf(listing?.isSellerFreight) === 1,
    serviceIds: serviceIdsOf(listing?.appraisalType),
    courierId: courier.id,
    fee: Number(twoPostMoney) ? twoPostMoney : courier.fee,
  }
}

export function appraisalFields({ isPaidBySeller, serviceIds, courierId, fee }: Appraisal): ListingDraft {
  const sellerFlag = isPaidBySeller ? 1 : 0
  const type = serviceIds.length > 1 ? AppraisalType.both : (serviceIds[0] ?? AppraisalType.none)
  return {
    twoExpressCompany: courierId,
    twoPostMoney: fee,
    isSellerFreight: sellerFlag,
    twoIsPostage: sellerFlag,
    appraisalType: isPaidBySeller ? type : AppraisalType.none,
  }
}
