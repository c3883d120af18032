import type { SmallShopActivity } from '../../src/types/activities'
import { ActivityType, OrderType } from '../../src/types/cart'
import { small_shop_add, small_shop_is_open, small_shop_products } from '../../src/types/endpoints'
import type { Product } from '../../src/types/shop'
import { type Activity, hasEnded, isListedOnDay, currentRound } from '../activities/activities'
import { toActivityResponse } from '../activities/activityResponses'
import type { ApiRequest, Endpoints } from '../endpoints'
import type { Row } from '../table'
import { filterProducts } from './productFilters'
import { toProductResponse } from './productResponses'
import { smallShopMarkKind, smallShopItemIds } from './smallShops'

const requestedOrderType = (request: ApiRequest) => request.number('type', OrderType.ordinary)

/** Lists the products of a small shop in the requested sort order; by default, the latest additions come first. */
function listProducts(request: ApiRequest, itemIds: number[]): Product[] {
  const matchingProducts = filterProducts(request).filter(({ id }) => itemIds.includes(id))
  if (!request.text('sort')) matchingProducts.sort((a, b) => itemIds.indexOf(a.id) - itemIds.indexOf(b.id))
  return request.paginate(matchingProducts).map((goods) => toProductResponse(request, goods))
}

/** In community group buying, the app reads the product's name from `title`. */
function toSmallShopActivity(request: ApiRequest, activity: Row<Activity>): SmallShopActivity {
  const { productName, ...response } = toActivityResponse(request, activity)
  return response.type === ActivityType.communityGroup
    ? { ...response, title: productName }
    : { ...response, productName }
}

function listActivities(request: ApiRequest, itemIds: number[]): SmallShopActivity[] {
  const day = request.number('dayType')
  const matchingActivities = itemIds
    .flatMap((id) => request.world.activities.find(id) ?? [])
    .filter((it) => !hasEnded(currentRound(it)) && (!day || isListedOnDay(it, day)))
  return request.paginate(matchingActivities).map((it) => toSmallShopActivity(request, it))
}

export function smallShopRoutes({ get, post }: Endpoints) {
  get<Product[] | { list: SmallShopActivity[] }>(small_shop_products, (request) => {
    const type = requestedOrderType(request)
    const itemIds = smallShopItemIds(request.world, request.number('shopId') || request.number('sid'), type)
    return type === OrderType.ordinary ? listProducts(request, itemIds) : { list: listActivities(request, itemIds) }
  })
  post(small_shop_add, (request) => {
    const { marks, activities, products } = request.world
    const type = requestedOrderType(request)
    // Despite its name, `productId` is the id of an activity, except for ordinary products.
    const { id } = (type === OrderType.ordinary ? products : activities).get(request.number('productId'))
    marks.add(smallShopMarkKind(type), id, request.requireUser().id)
    return null
  })
  post(small_shop_is_open, (request) => Boolean(request.requireUser().listShopBase?.length))
}
