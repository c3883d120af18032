import { footprint_products, footprint_save, share_record } from '../../src/types/endpoints'
import { ShareInfoType } from '../../src/types/payment'
import type { Endpoints } from '../answer'
import { productRow } from './productRows'

/**
 * Endpoints for tracking visits and shares. Visitors without an account call them too, but only users get a browsing
 * history.
 */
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
