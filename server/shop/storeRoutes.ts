import {
  merchant_default_store,
  merchant_detail,
  merchant_last_used,
  merchant_list,
  merchant_search,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'

function filterStores(request: ApiRequest) {
  // The first two digits of a district code identify the province, the first four the city. `country` is the district.
  const areaPrefix = request.text('country') || request.text('city').slice(0, 4) || request.text('province').slice(0, 2)
  return request.world.stores.all.filter(
    ({ area, title, isBusiness }) =>
      area.startsWith(areaPrefix) &&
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
