import { type CartLine, PurchaseType } from '../../src/types/cart'
import {
  purchase_add,
  purchase_buy,
  purchase_count,
  purchase_delete,
  purchase_list,
  purchase_quantity,
} from '../../src/types/endpoints'
import { Timeliness } from '../../src/types/shop'
import { activityTraits, checkIsIn, checkLine } from '../activities/terms'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import type { PurchaseLine } from './carts'
import { agreedPrice, usualPrice, yuan } from './prices'
import { presale, specifications, traits } from './productRows'
import { cartOf, leftOf, purchaseLimit, total } from './products'
import { supplierOf } from './suppliers'

/** Response row of a line, with the current data of its product. */
function row(asked: Asked, line: Row<PurchaseLine>): CartLine {
  const { id, productId, skuId, quantity, merchantId, shopId, purchaseType } = line
  const { products, stores, accounts } = asked.world
  const goods = products.get(productId)
  const sku = products.sku(productId, skuId)
  const terms = activityTraits(asked.world, line)
  const agreed = terms ? undefined : agreedPrice(asked, goods, sku)
  const storeName = (store?: PurchaseLine['shopId']) => stores.byId(Number(store))?.title
  return {
    id,
    productId,
    skuId,
    title: goods.title,
    pic: sku.pic ?? goods.pic,
    price: yuan(usualPrice(asked, goods, sku)),
    ...(agreed !== undefined && { isBargaining: 1, negotiatePrice: yuan(agreed) }),
    integral: goods.integral,
    quantity,
    store: leftOf(sku),
    isInvalid: !goods.isOnSale,
    ...traits(goods),
    isTimely: goods.isTimely ?? Timeliness.other,
    ...presale(goods),
    maxBuy: purchaseLimit(goods),
    baseModelList: specifications(sku),
    productType: purchaseType,
    merchantId,
    merchantName: storeName(merchantId),
    shopId,
    shopName: storeName(shopId),
    supplierId: goods.supplierId,
    supplierName: supplierOf(accounts, goods.supplierId).name,
    ...terms,
  }
}

/** Reads the request of the SKU picker. Without a store, the default store is used. */
function purchase(asked: Asked): PurchaseLine {
  const { products, stores } = asked.world
  const goods = products.get(asked.number('productId'))
  const bought = {
    userId: asked.signedIn().id,
    productId: goods.id,
    skuId: asked.number('skuId') || goods.skus[0]!.id,
    quantity: asked.number('quantity'),
    merchantId: asked.number('merchantId') || stores.platformDefault().id,
    shopId: asked.number('shopId') || undefined,
    activityId: asked.number('activityId') || undefined,
    aprId: asked.number('aprId') || undefined,
    purchaseType: cartOf(goods),
  }
  checkIsIn(asked.world, bought)
  return bought
}

function check({ world }: Asked, line: PurchaseLine): void {
  checkLine(world, line, line.quantity)
}

/** Adds goods to the cart, or increases the quantity if they are already in it. */
function add(asked: Asked) {
  const { carts } = asked.world
  // Bargains and teams only apply to immediate purchases, so cart lines don't refer to them.
  const added = { ...purchase(asked), aprId: undefined }
  check(asked, added)
  const { userId, skuId, merchantId, shopId, activityId, purchaseType } = added
  const known = carts
    .of(userId, purchaseType)
    .find(
      (it) =>
        it.skuId === skuId && it.activityId === activityId && it.merchantId === merchantId && it.shopId === shopId,
    )
  if (!known) carts.add(added)
  else setQuantity(asked, known, known.quantity + added.quantity)
  return null
}

function setQuantity(asked: Asked, line: Row<PurchaseLine>, quantity: number) {
  const changed = { ...line, quantity }
  check(asked, changed)
  asked.world.carts.put(line.id, changed)
}

/** Endpoints for the cart and for immediate purchases. */
export function purchaseRoutes({ get, post }: Endpoints) {
  get(purchase_list, (asked) => {
    const { carts } = asked.world
    const { id } = asked.signedIn()
    const ids = asked.text('ids')
    const lines = ids ? carts.wanted(id, ids) : carts.of(id, asked.number('purchaseType', PurchaseType.cart))
    return lines.map((line) => row(asked, line))
  })
  // Visitors also see the cart button, so this request must not redirect them to the sign-in page.
  get(purchase_count, (asked) => {
    const lines = asked.user ? asked.world.carts.of(asked.user.id, asked.number('purchaseType', PurchaseType.cart)) : []
    return total(lines.map(({ quantity }) => quantity))
  })

  post(purchase_add, add)
  post(purchase_buy, (asked) => {
    const bought = purchase(asked)
    check(asked, bought)
    return String(asked.world.carts.add({ ...bought, isDirect: true }).id)
  })
  post(purchase_quantity, (asked) => {
    const [line] = asked.world.carts.wanted(asked.signedIn().id, asked.text('id'))
    if (!line) throw new Refusal('该商品已不在购物车中')
    setQuantity(asked, line, asked.number('quantity'))
    return null
  })
  post(purchase_delete, (asked) => {
    const { carts } = asked.world
    for (const { id } of carts.wanted(asked.signedIn().id, asked.text('ids'))) carts.remove(id)
    return null
  })
}
