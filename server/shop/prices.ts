/** Prices for the requesting user. The server calculates in whole cents and returns yuan. */
import type { ApiRequest } from '../endpoints'
import type { Row } from '../table'
import type { Goods, StockedSku } from './products'

export const toYuan = (cents: number) => cents / 100

/** The user whose prices apply; visitors have no `user`. */
export type Viewer = Pick<ApiRequest, 'world' | 'user'>

const isMember = ({ world, user }: Viewer) => user !== undefined && world.members.findActive(user.id) !== undefined

export const memberPrice = ({ memberDiscountPercent = 0 }: Goods, { price }: StockedSku) =>
  Math.round((price * (100 - memberDiscountPercent)) / 100)

/** Regular unit price, with the discount for members. */
export const priceWithoutOffer = (viewer: Viewer, goods: Goods, sku: StockedSku) =>
  isMember(viewer) ? memberPrice(goods, sku) : sku.price

/** Unit price that the user has negotiated for their next order, if any. */
export const agreedPrice = ({ world, user }: Viewer, goods: Row<Goods>, sku: StockedSku) =>
  user && world.offers.findAgreed(user.id, goods.id, sku.id)?.price

/** Unit price outside activities. */
export const priceFor = (viewer: Viewer, goods: Row<Goods>, sku: StockedSku) =>
  agreedPrice(viewer, goods, sku) ?? priceWithoutOffer(viewer, goods, sku)
