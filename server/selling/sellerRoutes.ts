import { seller_earnings } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'
import { yuan } from '../shop/prices'
import { earningsOf } from './sales'

/** What a seller has made. */
export function sellerRoutes({ get }: Endpoints) {
  get(seller_earnings, (asked) => {
    const { all, settled } = earningsOf(asked.world, asked.signedIn())
    return { total: yuan(all), noSettle: yuan(all - settled), settle: yuan(settled) }
  })
}
