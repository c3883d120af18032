/** What goods cost whom. The server counts in whole cents and writes yuan. */
import type { Asked } from '../answer'
import type { Row } from '../table'
import type { Goods, StockedSku } from './products'

export const yuan = (cents: number) => cents / 100

/** Whoever looks at prices. */
export type Viewer = Pick<Asked, 'world' | 'user'>

const isMember = ({ world, user }: Viewer) => user !== undefined && world.members.running(user.id) !== undefined

export const memberPrice = ({ memberDiscount = 0 }: Goods, { price }: StockedSku) =>
  Math.round((price * (100 - memberDiscount)) / 100)

/** What one costs the viewer without an offer. */
export const usualPrice = (viewer: Viewer, goods: Goods, sku: StockedSku) =>
  isMember(viewer) ? memberPrice(goods, sku) : sku.price

/** For what the seller has agreed to let the viewer have the next order of it. */
export const agreedPrice = ({ world, user }: Viewer, goods: Row<Goods>, sku: StockedSku) =>
  user && world.offers.agreed(user.id, goods.id, sku.id)?.price

/** What one costs the viewer. */
export const priceFor = (viewer: Viewer, goods: Row<Goods>, sku: StockedSku) =>
  agreedPrice(viewer, goods, sku) ?? usualPrice(viewer, goods, sku)
