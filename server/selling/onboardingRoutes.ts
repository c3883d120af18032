import {
  api_merchant_settled_info,
  api_supplierProduct_saveSupplier,
  pay_split_apply_info,
  supplier_get,
} from '../../src/types/endpoints'
import type { SupplierDraft } from '../../src/types/onboarding'
import { type Asked, type Endpoints, Refusal } from '../answer'
import { saveSeller } from './onboarding'

/** Everybody sees their own papers only. */
function ownPapers(asked: Asked<{ supplierId: unknown }>) {
  const { supplierId } = asked.signedIn()
  if (asked.number('supplierId') !== supplierId) throw new Refusal('该商家不存在')
  return asked.world.onboarding.get(supplierId)
}

/** How far sellers have come with their papers. */
export function onboardingRoutes({ get, post }: Endpoints) {
  get(supplier_get, (asked) => asked.world.onboarding.get(Number(asked.signedIn().supplierId))?.seller ?? null)
  post(api_supplierProduct_saveSupplier, (asked) => {
    const refund = asked.json<SupplierDraft['refund']>('refund') ?? { address: '', contactName: '', contactPhone: '' }
    saveSeller(asked.world, asked.signedIn(), { name: asked.text('name'), phone: asked.text('phone'), refund })
    return null
  })
  get(api_merchant_settled_info, (asked) => ownPapers(asked)?.settled ?? null)
  get(pay_split_apply_info, (asked) => ownPapers(asked)?.split ?? null)
}
