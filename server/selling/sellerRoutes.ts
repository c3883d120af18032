import { RatingBindType, type VersionPrice } from '../../src/types/catalogue'
import { seller_earnings, supplier_product_list, user_sellerMsg } from '../../src/types/endpoints'
import { ListingKind } from '../../src/types/shop'
import { HAVE } from '../../src/types/userHome'
import { type Asked, type Endpoints, Refusal } from '../answer'
import { averageScore } from '../catalogue/ratings'
import { yuan } from '../shop/prices'
import { byCategory } from '../shop/productFilters'
import { givenTo } from '../shop/productReviewRoutes'
import { productRow } from '../shop/productRows'
import { isHidden, shelfOf } from '../users/homeRoutes'
import { earningsOf } from './sales'

/** What the records that a user has are worth, by the prices of their versions. */
function collectionValue({ world }: Asked, owner: number) {
  const prices = shelfOf(world, owner, HAVE).map(({ id }) => world.sales.price(id))
  const total = (which: keyof VersionPrice) => prices.reduce((sum, price) => sum + (price[which] ?? 0), 0)
  return { minMoney: total('minMoney'), middleMoney: total('middleMoney'), maxMoney: total('maxMoney') }
}

/** What a user offers: on sale or sold out, of one kind or both. */
function listings(asked: Asked) {
  const [owner, isSoldOut, kind] = [asked.number('userId'), asked.flag('isSell') === 1, asked.number('searchType')]
  const isWanted = byCategory(asked)
  return asked.world.products.all().filter((goods) => {
    const { supplierId, isOnSale, skus, recordLibraryId } = goods
    const isKind = !kind || (kind === ListingKind.records) === Boolean(recordLibraryId)
    const isGone = skus.every(({ stock }) => stock < 1)
    return supplierId === owner && isOnSale && isGone === isSoldOut && isKind && isWanted(goods)
  })
}

/** What a seller offers and has made, and what others think of it. */
export function sellerRoutes({ get }: Endpoints) {
  get(seller_earnings, (asked) => {
    const { all, settled } = earningsOf(asked.world, asked.signedIn())
    return { total: yuan(all), noSettle: yuan(all - settled), settle: yuan(settled) }
  })
  get(user_sellerMsg, (asked) => {
    const seller = asked.world.accounts.byId(asked.number('userId'))
    if (!seller) throw new Refusal('该卖家不存在')
    const { id, nickName, avatar = '', authenticationMsg } = seller
    return {
      name: nickName,
      avatar,
      authenticationMsg,
      avgOrderScore: asked.world.ratings.average(RatingBindType.seller, id),
      avgScore: averageScore(givenTo(asked.world, id, RatingBindType.goods)),
      ...(!isHidden(asked, id, 'showOrHide') && collectionValue(asked, id)),
    }
  })
  get(supplier_product_list, (asked) =>
    asked.page(listings(asked)).map((goods) => ({ ...productRow(asked, goods), productId: goods.id })),
  )
}
