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

/** Unit price if no other price has been negotiated. */
export const priceWithoutOffer = (viewer: Viewer, goods: Goods, sku: StockedSku) =>
  isMember(viewer) ? memberPrice(goods, sku) : sku.price

/** Unit price that the seller has agreed to for the user's next order. */
export const agreedPrice = ({ world, user }: Viewer, goods: Row<Goods>, sku: StockedSku) =>
  user && world.offers.findAgreed(user.id, goods.id, sku.id)?.price

export const priceFor = (viewer: Viewer, goods: Row<Goods>, sku: StockedSku) =>
  agreedPrice(viewer, goods, sku) ?? priceWithoutOffer(viewer, goods, sku)
