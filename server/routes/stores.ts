import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'

export function storeRoutes({ get }: Endpoints) {
  get(merchant_default_store, ({ world }) => world.stores.platformDefault())
  get(merchant_detail, (asked) => asked.world.stores.byId(asked.number('id')) ?? {})
  get(merchant_last_used, ({ world, user }) => (user && world.stores.lastUsedBy(user.id)) ?? {})
  get(merchant_list, (asked) => asked.world.stores.nearest(asked.number('lat'), asked.number('lng')))
}
