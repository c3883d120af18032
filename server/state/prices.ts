/** What goods cost whom. The server counts in whole cents and writes yuan. */
import type { Asked } from '../answer'
import type { Goods, StockedSku } from './products'

export const yuan = (cents: number) => cents / 100

export const isMember = ({ world, user }: Asked) => user !== undefined && world.members.has(user.id)

export const memberPrice = ({ memberDiscount = 0 }: Goods, { price }: StockedSku) => Math.round((price * (100 - memberDiscount)) / 100)

/** What the acting user pays for one. */
export const priceFor = (asked: Asked, goods: Goods, sku: StockedSku) => (isMember(asked) ? memberPrice(goods, sku) : sku.price)
