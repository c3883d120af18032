import {
  merchant_default_store,
  merchant_detail,
  merchant_last_used,
  merchant_list,
  merchant_search,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'

function wantedStores(asked: Asked) {
  // A district code starts with the codes of its province (two digits) and city (four digits).
  const within = asked.text('country') || asked.text('city').slice(0, 4) || asked.text('province').slice(0, 2)
  return asked.world.stores.all.filter(
    ({ area, title, isBusiness }) =>
      area.startsWith(within) &&
      title.includes(asked.text('title').trim()) &&
      (isBusiness || asked.text('isBusiness') !== '1'),
  )
}

export function storeRoutes({ get }: Endpoints) {
  get(merchant_default_store, ({ world }) => world.stores.platformDefault())
  get(merchant_detail, (asked) => asked.world.stores.byId(asked.number('id')) ?? {})
  get(merchant_last_used, ({ world, user }) => (user && world.stores.lastUsedBy(user.id)) ?? {})
  get(merchant_list, (asked) => asked.world.stores.nearest(asked.number('lat'), asked.number('lng')))
  get(merchant_search, (asked) => {
    const { stores } = asked.world
    const found = stores.nearest(asked.number('lat'), asked.number('lng'), wantedStores(asked))
    return asked.page(stores.named(asked.user?.id, found))
  })
}
