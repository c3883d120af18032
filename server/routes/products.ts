import { shop_products } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'

/** What the shop sells. */
export function productRoutes({ get }: Endpoints) {
  get(shop_products, (asked) => {
    const [version, artist] = [asked.number('recordLibraryId'), asked.number('starId')]
    const wanted = asked.world.products.filter((it) => (!version || it.recordLibraryId === version) && (!artist || it.starId === artist))
    return asked.page(wanted)
  })
}
