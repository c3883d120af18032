/** Appraisal settings of a record listing, converted between form values and the stored listing. */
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
  /** Ids from `serviceOptions`. */
  serviceIds: number[]
  /** How the seller ships to the appraisal centre, one of `ShippingOption`. */
  courierId: number
  /** Cost of shipping to the appraisal centre. */
  shippingFee?: Money
}

/** Returns the shipping options to the appraisal centre, with their current fees. */
export const couriersOf = ({ FREIGHT_2, FREIGHT_3 }: AppraisalShippingCosts) => [
  { id: ordinary, name: '普通快递', fee: FREIGHT_2 },
  { id: express, name: '顺丰快递', fee: FREIGHT_3 },
]

const serviceIdsOf = (appraisalType: unknown) =>
  Number(appraisalType) === AppraisalType.both
    ? serviceOptions.map(({ id }) => id)
    : serviceOptions.map(({ id }) => id).filter((id) => id === Number(appraisalType))

/** Returns the form values for a stored listing, or the defaults for a new one. */
export function appraisalOf(shippingCosts: AppraisalShippingCosts, listing?: StoredListing): Appraisal {
  const { twoExpressCompany, twoPostMoney } = listing?.productLibrary ?? {}
  const couriers = couriersOf(shippingCosts)
  const courier = couriers.find(({ id }) => id === Number(twoExpressCompany)) ?? couriers[0]!
  return {
    isPaidBySeller: flagOf(listing?.isSellerFreight) === 1,
    serviceIds: serviceIdsOf(listing?.appraisalType),
    courierId: courier.id,
    shippingFee: Number(twoPostMoney) ? twoPostMoney : courier.fee,
  }
}

export function appraisalFields({ isPaidBySeller, serviceIds, courierId, shippingFee }: Appraisal): ListingDraft {
  const sellerPaysFlag = isPaidBySeller ? 1 : 0
  const appraisalType = serviceIds.length > 1 ? AppraisalType.both : (serviceIds[0] ?? AppraisalType.none)
  return {
    twoExpressCompany: courierId,
    twoPostMoney: shippingFee,
    isSellerFreight: sellerPaysFlag,
    twoIsPostage: sellerPaysFlag,
    appraisalType: isPaidBySeller ? appraisalType : AppraisalType.none,
  }
}
