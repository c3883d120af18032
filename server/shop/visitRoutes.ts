import { footprint_products, footprint_save, share_record } from '../../src/types/endpoints'
import { ShareInfoType } from '../../src/types/payment'
import type { Endpoints } from '../answer'
import { productRow } from './productRows'

/** What the shop hears of visits and shares, also of visitors without an account. Only the user's own visits show here. */
export function visitRoutes({ get, post }: Endpoints) {
  post(share_record, () => null)
  post(footprint_save, (asked) => {
    const { products, visits } = asked.world
    const goods = asked.number('type') === ShareInfoType.product ? products.find(asked.number('bindId')) : undefined
    if (asked.user && goods) visits.add(asked.user.id, goods.id)
    return null
  })
  get(footprint_products, (asked) => {
    const { products, visits } = asked.world
    const seen = visits.of(asked.signedIn().id).flatMap(({ product, day }) => {
      const goods = products.find(product)
      return goods ? [{ goods, day }] : []
    })
    return asked.page(seen).map(({ goods, day }) => ({ ...productRow(asked, goods), createDate: day }))
  })
}
