/** Which SKU a choice of specifications means, and what stands against buying it. */
import { joined } from '@/catalogue/entryTexts'
import type { Id } from '@/types/account'
import type { Product, Sku, SkuProperty } from '@/types/shop'
import { listFromJson } from '@/utils/json'
import { cents, type Amount } from '@/utils/money'

/** The chosen value of each specification group, by the group's id: two groups may have the same values. */
export type Choice = Record<Id, string>

/** Products without specifications have a single SKU, without properties. */
const propertiesOf = ({ properties }: Sku) => listFromJson<SkuProperty>(String(properties))
export const choiceOf = (sku: Sku): Choice => Object.fromEntries(propertiesOf(sku).map(({ id, value }) => [id, value]))

/** Nothing while a group has no chosen value, and for combinations that the seller doesn't have. */
export const skuOf = (skus: Sku[], choice: Choice) =>
  skus.find((sku) => {
    const own = propertiesOf(sku)
    return own.length === Object.keys(choice).length && own.every(({ id, value }) => choice[id] === value)
  })

const isThere = ({ stock }: Sku) => stock > 0
/**
 * With which SKU the choice begins: with the one chosen before, or else the first that is in stock. In an activity that is
 * the one on offer, also when it is sold out: whoever has tapped its price must not get another at a higher one.
 */
export const firstChoice = (skus: Sku[], before?: Id, activityId?: Id) =>
  skus.find((sku) => String(sku.skuId) === String(before) && isThere(sku)) ??
  skus.find(({ apId }) => apId !== undefined && String(apId) === String(activityId)) ??
  skus.find(isThere)

/**
 * The product as it is with a SKU. The price with which the page of an activity has opened the choice is that of the SKU on
 * offer there; any other has its own.
 */
export const withSku = <Goods extends Product>(product: Goods, sku: Sku, activityId?: Id): Goods => ({
  ...product,
  skuId: sku.skuId,
  properties: joined(
    propertiesOf(sku).map(({ value }) => value),
    ' / ',
  ),
  marketPrice: sku.marketPrice,
  actualPrice: sku.actualPrice,
  salePrice: sku.apId && String(sku.apId) === String(activityId) ? product.salePrice : sku.salePrice,
  actId: sku.apId,
})

/** What the user reads who wants more than can be had of a product. */
export function limitsOf({ maxBuy, isOfficial }: Product, stock: number) {
  const text = (most?: number) => `非常的抱歉，本产品最多可购买${most}`
  return [
    { most: stock, text: text(stock) },
    { most: maxBuy, text: text(maxBuy) },
    { most: isOfficial === 1 ? 1 : 0, text: `${text(1)}个` },
  ]
}

/** Why so many can't be bought: `left` is the stock of the SKU, the product knows what all open orders have taken. */
export function shortage({ stock, payQuantity }: Product, left: number, quantity: number): string | undefined {
  if (left < 1) return '库存不足'
  if (!payQuantity) return quantity > stock ? `非常的抱歉，本产品库存量剩余${stock}` : undefined
  const rest = stock - payQuantity
  if (rest < 1) return '产品已售罄，平台正在紧急补货中...'
  return quantity > rest ? `购买数量超出剩余库存${rest}，请重新选择` : undefined
}

/** Whether a purchase stays below what the operator asks for at least. */
export const isBelowMinimum = (price: Amount, quantity: number, least: Amount) => cents(price) * quantity < cents(least)
