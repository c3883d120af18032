import { RatingBindType, type VersionPrice } from '../../src/types/catalogue'
import { user_sellerMsg } from '../../src/types/endpoints'
import { ShelfKind } from '../../src/types/userHome'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { averageScore } from '../catalogue/ratings'
import { receivedReviews } from '../shop/reviewRoutes'
import { isSectionHidden, shelfOf } from '../users/profileRoutes'

/**
 * Returns what the records that a user owns are worth: the totals of the lowest, median and highest prices at which
 * copies of them were sold.
 */
function collectionValue({ world }: ApiRequest, ownerId: number) {
  const prices = shelfOf(world, ownerId, ShelfKind.have).map(({ id }) => world.versionSales.priceRange(id))
  const totalOf = (field: keyof VersionPrice) => prices.reduce((sum, price) => sum + (price[field] ?? 0), 0)
  return { minMoney: totalOf('minMoney'), middleMoney: totalOf('middleMoney'), maxMoney: totalOf('maxMoney') }
}

export function sellerRoutes({ get }: Endpoints) {
  get(user_sellerMsg, (request) => {
    const seller = request.world.accounts.byId(request.number('userId'))
    if (!seller) throw new ApiError('该卖家不存在')
    const { id, nickName, avatar = '', authenticationMsg } = seller
    return {
      name: nickName,
      avatar,
      authenticationMsg,
      avgOrderScore: request.world.ratings.average(RatingBindType.seller, id),
      avgScore: averageScore(receivedReviews(request.world, id, RatingBindType.goods)),
      // `showOrHide` is the privacy setting for the value of the collection.
      ...(!isSectionHidden(request, id, 'showOrHide') && collectionValue(request, id)),
    }
  })
}
