import type { Id } from '../../src/types/account'
import { type CartLine, CartType } from '../../src/types/cart'
import {
  purchase_add,
  purchase_buy,
  purchase_count,
  purchase_delete,
  purchase_list,
  purchase_quantity,
} from '../../src/types/endpoints'
import { Timeliness } from '../../src/types/shop'
import { activityFields, checkLineMatchesActivity, checkLine } from '../activities/terms'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import type { PurchaseLine } from './carts'
import { agreedPrice, priceWithoutOffer, toYuan } from './prices'
import { presaleFields, specifications, commonFields } from './productResponses'
import { cartTypeOf, availableStock, purchaseLimit, total } from './products'
import { supplierOf } from './suppliers'

function toCartLineResponse(request: ApiRequest, line: Row<PurchaseLine>): CartLine {
  const { id, productId, skuId, quantity, merchantId, shopId, purchaseType } = line
  const { products, stores, accounts } = request.world
  const goods = products.get(productId)
  const sku = products.getSku(productId, skuId)
  const activityTerms = activityFields(request.world, line)
  const negotiatedPrice = activityTerms ? undefined : agreedPrice(request, goods, sku)
  const storeName = (storeId?: Id) => stores.byId(Number(storeId))?.title
  return {
    id,
    productId,
    skuId,
    title: goods.title,
    pic: sku.pic ?? goods.pic,
    price: toYuan(priceWithoutOffer(request, goods, sku)),
    ...(negotiatedPrice !== undefined && { isBargaining: 1, negotiatePrice: toYuan(negotiatedPrice) }),
    integral: goods.integral,
    quantity,
    store: availableStock(sku),
    isInvalid: !goods.isOnSale,
    ...commonFields(goods),
    isTimely: goods.isTimely ?? Timeliness.other,
    ...presaleFields(goods),
    maxBuy: purchaseLimit(goods),
    baseModelList: specifications(sku),
    productType: purchaseType,
    merchantId,
    merchantName: storeName(merchantId),
    shopId,
    shopName: storeName(shopId),
    supplierId: goods.supplierId,
    supplierName: supplierOf(accounts, goods.supplierId).name,
    ...activityTerms,
  }
}

function requestedLine(request: ApiRequest): PurchaseLine {
  const { products, stores } = request.world
  const goods = products.get(request.number('productId'))
  const line = {
    userId: request.requireUser().id,
    productId: goods.id,
    skuId: request.number('skuId') || goods.skus[0]!.id,
    quantity: request.number('quantity'),
    merchantId: request.number('merchantId') || stores.platformDefault().id,
    shopId: request.number('shopId') || undefined,
    activityId: request.number('activityId') || undefined,
    aprId: request.number('aprId') || undefined,
    purchaseType: cartTypeOf(goods),
  }
  checkLineMatchesActivity(request.world, line)
  return line
}

/** Adds a SKU to the cart, or increases its quantity if it is already there. */
function addToCart(request: ApiRequest) {
  const { carts } = request.world
  // Bargains and teams only apply to immediate purchases, so cart lines don't refer to them.
  const line = { ...requestedLine(request), aprId: undefined }
  checkLine(request.world, line, line.quantity)
  const { userId, skuId, merchantId, shopId, activityId, purchaseType } = line
  const existingLine = carts
    .of(userId, purchaseType)
    .find(
      (it) =>
        it.skuId === skuId && it.activityId === activityId && it.merchantId === merchantId && it.shopId === shopId,
    )
  if (!existingLine) carts.add(line)
  else setQuantity(request, existingLine, existingLine.quantity + line.quantity)
  return null
}

function setQuantity(request: ApiRequest, line: Row<PurchaseLine>, quantity: number) {
  const changedLine = { ...line, quantity }
  checkLine(request.world, changedLine, quantity)
  request.world.carts.put(line.id, changedLine)
}

/** Endpoints for the cart and for immediate purchases. */
export function purchaseRoutes({ get, post }: Endpoints) {
  get(purchase_list, (request) => {
    const { carts } = request.world
    const { id } = request.requireUser()
    const ids = request.text('ids')
    const lines = ids ? carts.findLines(id, ids) : carts.of(id, request.number('purchaseType', CartType.shop))
    return lines.map((line) => toCartLineResponse(request, line))
  })
  // Visitors also see the cart button, so this request must not redirect them to the sign-in page.
  get(purchase_count, (request) => {
    const lines = request.user
      ? request.world.carts.of(request.user.id, request.number('purchaseType', CartType.shop))
      : []
    return total(lines.map(({ quantity }) => quantity))
  })

  post(purchase_add, addToCart)
  post(purchase_buy, (request) => {
    const line = requestedLine(request)
    checkLine(request.world, line, line.quantity)
    return String(request.world.carts.add({ ...line, isDirect: true }).id)
  })
  post(purchase_quantity, (request) => {
    const [line] = request.world.carts.findLines(request.requireUser().id, request.text('id'))
    if (!line) throw new ApiError('该商品已不在购物车中')
    setQuantity(request, line, request.number('quantity'))
    return null
  })
  post(purchase_delete, (request) => {
    const { carts } = request.world
    for (const { id } of carts.findLines(request.requireUser().id, request.text('ids'))) carts.remove(id)
    return null
  })
}
