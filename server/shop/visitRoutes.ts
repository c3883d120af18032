import { footprint_products, footprint_save, share_record } from '../../src/types/endpoints'
import { ShareInfoType } from '../../src/types/payment'
import type { Endpoints } from '../endpoints'
import { toProductResponse } from './productResponses'

/**
 * Endpoints that track page visits and shares. The app also calls them for visitors who aren't signed in, but only
 * users get a browsing history. Shares are not stored.
 */
export function visitRoutes({ get, post }: Endpoints) {
  post(share_record, () => null)
  post(footprint_save, (request) => {
    const { products, visits } = request.world
    const goods = request.number('type') === ShareInfoType.product ? products.find(request.number('bindId')) : undefined
    if (request.user && goods) visits.add(request.user.id, goods.id)
    return null
  })
  get(footprint_products, (request) => {
    const { products, visits } = request.world
    const visitedProducts = visits.of(request.requireUser().id).flatMap(({ productId, date }) => {
      const goods = products.find(productId)
      return goods ? [{ goods, date }] : []
    })
    return request
      .paginate(visitedProducts)
      .map(({ goods, date }) => ({ ...toProductResponse(request, goods), createDate: date }))
  })
}
