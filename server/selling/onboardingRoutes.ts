import { api_merchant_settled_info, pay_split_apply_info, supplier_get } from '../../src/types/endpoints'
import { type Asked, type Endpoints, Refusal } from '../answer'

/** Everybody sees their own papers only. */
function ownPapers(asked: Asked<{ supplierId: unknown }>) {
  const { supplierId } = asked.signedIn()
  if (asked.number('supplierId') !== supplierId) throw new Refusal('该商家不存在')
  return asked.world.onboarding.get(supplierId)
}

/** How far sellers have come with their papers. */
export function onboardingRoutes({ get }: Endpoints) {
  get(supplier_get, (asked) => asked.world.onboarding.get(Number(asked.signedIn().supplierId))?.seller ?? null)
  get(api_merchant_settled_info, (asked) => ownPapers(asked)?.settled ?? null)
  get(pay_split_apply_info, (asked) => ownPapers(asked)?.split ?? null)
}
