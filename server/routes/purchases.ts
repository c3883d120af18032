import { purchase_count } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'

/** What users have in their carts. */
export function purchaseRoutes({ get }: Endpoints) {
  // Visitors see the cart's button too, so this must not send them to the sign-in page.
  get(purchase_count, (asked) => {
    const type = asked.number('purchaseType', 1)
    return asked.world.purchases.filter((it) => it.userId === asked.user?.id && it.purchaseType === type).length
  })
}
