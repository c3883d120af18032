import { RatingBindType, type VersionPrice } from '../../src/types/catalogue'
import { user_sellerMsg } from '../../src/types/endpoints'
import { HAVE } from '../../src/types/userHome'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { averageScore } from '../catalogue/ratings'
import { givenTo } from '../shop/productReviewRoutes'
import { isHidden, shelfOf } from '../users/homeRoutes'

/** Value of a user's record collection, based on the sales prices of the versions. */
function collectionValue({ world }: ApiRequest, owner: number) {
  const prices = shelfOf(world, owner, HAVE).map(({ id }) => world.sales.price(id))
  const total = (which: keyof VersionPrice) => prices.reduce((sum, price) => sum + (price[which] ?? 0), 0)
  return { minMoney: total('minMoney'), middleMoney: total('middleMoney'), maxMoney: total('maxMoney') }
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
      avgScore: averageScore(givenTo(request.world, id, RatingBindType.goods)),
      ...(!isHidden(request, id, 'showOrHide') && collectionValue(request, id)),
    }
  })
}
