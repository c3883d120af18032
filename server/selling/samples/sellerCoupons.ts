import { dateInDays } from '../../time'
import type { World } from '../../world'

const samples: [title: string, waivedFeeCode: string][] = [
  ['卖家手续费免除券', 'seller_service_charge'],
  ['老客户卖家手续费免除券', 'seller_service_charge'],
  ['真伪鉴定费免除券', 'identify_authenticity'],
  ['代购手续费免除券', 'purchase_on_behalf'],
]

/**
 * Gives a seller two coupons for the service charge, one for the authentication fee, which few orders have, and one for
 * the fee of purchases on behalf, which sellers don't pay.
 */
export function addSellerCoupons({ sellerCoupons }: World, userId: number) {
  const end = `${dateInDays(60)} 23:59:59`
  for (const [title, waivedFeeCode] of samples)
    sellerCoupons.add({ userId, title, end, waivedFeeCodes: [waivedFeeCode] })
}
