import {
  merchant_default_store,
  merchant_detail,
  merchant_last_used,
  merchant_list,
  merchant_search,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'

function filterStores(request: ApiRequest) {
  // A district code starts with the codes of its province (two digits) and city (four digits).
  const within = request.text('country') || request.text('city').slice(0, 4) || request.text('province').slice(0, 2)
  return request.world.stores.all.filter(
    ({ area, title, isBusiness }) =>
      area.startsWith(within) &&
      title.includes(request.text('title').trim()) &&
      (isBusiness || request.text('isBusiness') !== '1'),
  )
}

export function storeRoutes({ get }: Endpoints) {
  get(merchant_default_store, ({ world }) => world.stores.platformDefault())
  get(merchant_detail, (request) => request.world.stores.byId(request.number('id')) ?? {})
  get(merchant_last_used, ({ world, user }) => (user && world.stores.lastUsedBy(user.id)) ?? {})
  get(merchant_list, (request) => request.world.stores.sortByDistance(request.number('lat'), request.number('lng')))
  get(merchant_search, (request) => {
    const { stores } = request.world
    const matchingStores = stores.sortByDistance(request.number('lat'), request.number('lng'), filterStores(request))
    return request.paginate(stores.withLastOrder(request.user?.id, matchingStores))
  })
}
