/** Finds the SKU for the selected specifications and checks whether it can be bought. */
import { joinNonEmpty } from '@/catalogue/entryTexts'
import type { Id } from '@/types/account'
import type { Product, Sku, SkuProperty } from '@/types/shop'
import { listFromJson } from '@/utils/json'
import { toCents, type Amount } from '@/utils/money'

/** Selected value by the ID of its specification group. Two groups may contain the same value. */
export type SelectedValues = Record<Id, string>

/** Specifications of a SKU, such as its colour and size; empty if the product has none. */
const propertiesOf = ({ properties }: Sku) => listFromJson<SkuProperty>(String(properties))
export const selectedValuesOf = (sku: Sku): SelectedValues =>
  Object.fromEntries(propertiesOf(sku).map(({ id, value }) => [id, value]))

/** Returns undefined if a group has no selected value or the seller doesn't offer the combination. */
export const findSku = (skus: Sku[], selectedValues: SelectedValues) =>
  skus.find((sku) => {
    const skuProperties = propertiesOf(sku)
    return (
      skuProperties.length === Object.keys(selectedValues).length &&
      skuProperties.every(({ id, value }) => selectedValues[id] === value)
    )
  })

/** Also false if the server omits `stock`. */
export const isInStock = ({ stock }: Sku) => stock > 0

/**
 * Returns the initially selected SKU: the previous one if it is in stock, else the activity's SKU, else the first in
 * stock. The activity's SKU is selected even if sold out, so that users who tap its price don't end up with a more
 * expensive one.
 */
export const initialSku = (skus: Sku[], previousSkuId?: Id, activityProductId?: Id) =>
  skus.find((sku) => String(sku.skuId) === String(previousSkuId) && isInStock(sku)) ??
  skus.find(({ apId }) => apId !== undefined && String(apId) === String(activityProductId)) ??
  skus.find(isInStock)

/** Returns the product with the data of a SKU. The activity's own SKU keeps the price shown on the activity page. */
export function withSku<Goods extends Product>(product: Goods, sku: Sku, activityProductId?: Id): Goods {
  const isInActivity = sku.apId && String(sku.apId) === String(activityProductId)
  const specifications = propertiesOf(sku).map(({ value }) => value)
  return {
    ...product,
    skuId: sku.skuId,
    properties: joinNonEmpty(specifications, ' / '),
    marketPrice: sku.marketPrice,
    actualPrice: sku.actualPrice,
    salePrice: isInActivity ? product.salePrice : sku.salePrice,
    actId: sku.apId,
  }
}

/** Purchase limits with the message shown when the user exceeds them. A `max` of 0 means no limit. */
export function limitsOf({ maxBuy, isOfficial }: Product, stock: number) {
  const messageFor = (max?: number) => `非常的抱歉，本产品最多可购买${max}`
  return [
    { max: stock, message: messageFor(stock) },
    { max: maxBuy, message: messageFor(maxBuy) },
    { max: isOfficial === 1 ? 1 : 0, message: `${messageFor(1)}个` },
  ]
}

/** Returns why the quantity can't be bought. `stock` is that of the product or activity. */
export function quantityProblem(
  { stock, payQuantity }: Product,
  skuStock: number,
  quantity: number,
): string | undefined {
  if (skuStock < 1) return '库存不足'
  if (!payQuantity) return quantity > stock ? `非常的抱歉，本产品库存量剩余${stock}` : undefined
  const remaining = stock - payQuantity
  if (remaining < 1) return '产品已售罄，平台正在紧急补货中...'
  return quantity > remaining ? `购买数量超出剩余库存${remaining}，请重新选择` : undefined
}

export const isBelowMinimum = (price: Amount, quantity: number, minimumAmount: Amount) =>
  toCents(price) * quantity < toCents(minimumAmount)
