import type { SmallShopActivity } from '../../src/types/activities'
import { ActivityType, OrderType } from '../../src/types/cart'
import { small_shop_add, small_shop_is_open, small_shop_products } from '../../src/types/endpoints'
import type { Product } from '../../src/types/shop'
import { type Activity, hasEnded, isOn, spanOf } from '../activities/activities'
import { activityRow } from '../activities/activityRows'
import type { Asked, Endpoints } from '../answer'
import type { Row } from '../table'
import { wantedProducts } from './productFilters'
import { productRow } from './productRows'
import { inSmallShop, shownIn } from './smallShops'

const typeOf = (asked: Asked) => asked.number('type', OrderType.ordinary)

/** Returns products in the requested sort order, or by default the latest additions first. */
function products(asked: Asked, shown: number[]): Product[] {
  const wanted = wantedProducts(asked).filter(({ id }) => shown.includes(id))
  if (!asked.text('sort')) wanted.sort((a, b) => shown.indexOf(a.id) - shown.indexOf(b.id))
  return asked.page(wanted).map((goods) => productRow(asked, goods))
}

function activityIn(asked: Asked, activity: Row<Activity>): SmallShopActivity {
  const { productName, ...row } = activityRow(asked, activity)
  return row.type === ActivityType.communityGroup ? { ...row, title: productName } : { ...row, productName }
}

function activities(asked: Asked, shown: number[]): SmallShopActivity[] {
  const day = asked.number('dayType')
  const wanted = shown
    .flatMap((id) => asked.world.activities.find(id) ?? [])
    .filter((it) => !hasEnded(spanOf(it)) && (!day || isOn(it, day)))
  return asked.page(wanted).map((it) => activityIn(asked, it))
}

export function smallShopRoutes({ get, post }: Endpoints) {
  get<Product[] | { list: SmallShopActivity[] }>(small_shop_products, (asked) => {
    const type = typeOf(asked)
    const shown = shownIn(asked.world, asked.number('shopId') || asked.number('sid'), type)
    return type === OrderType.ordinary ? products(asked, shown) : { list: activities(asked, shown) }
  })
  post(small_shop_add, (asked) => {
    const { marks, activities: known, products: goods } = asked.world
    const type = typeOf(asked)
    const { id } = (type === OrderType.ordinary ? goods : known).get(asked.number('productId'))
    marks.add(inSmallShop(type), id, asked.signedIn().id)
    return null
  })
  post(small_shop_is_open, (asked) => Boolean(asked.signedIn().listShopBase?.length))
}
