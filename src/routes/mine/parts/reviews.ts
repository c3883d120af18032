/**
 * Helpers for order reviews. The buyer rates the products and the seller; with `type` 10, the seller rates the buyer.
 */
import { containsValues } from '@/sending/sendForm'
import type { ScorePart, SysScore } from '@/types/catalogue'
import { RatingBindType } from '@/types/catalogue'
import type { OrderProduct } from '@/types/order'

/** Labels for one to five stars in product ratings. */
export const meanings = ['', '非常差', '差', '一般', '好', '非常好']

export const sideOf = (type?: string) =>
  Number(type) === RatingBindType.buyer
    ? ({ isSeller: true, rated: '买家', bindType: RatingBindType.buyer, scoreType: 7 } as const)
    : ({ isSeller: false, rated: '卖家', bindType: RatingBindType.seller, scoreType: 3 } as const)
export type Side = ReturnType<typeof sideOf>

/** Joins the chosen specifications, such as "黑胶 LP 海盐蓝". Leaves out the placeholder of products without variants. */
export const chosenSpecs = (values: (string | undefined)[] = []) =>
  values.filter((it) => it && it !== 'DEFAULT_SKU').join(' ')
export const specsOf = ({ propertiesList }: OrderProduct) => chosenSpecs(propertiesList?.map(({ value }) => value))

/**
 * Returns this side's rating of the other one. Once both sides have submitted a review, the list contains two ratings.
 */
export const servicePart = (parts: SysScore[], { bindType }: Side) =>
  parts.filter((part) => part.bindType === bindType).at(-1)

/**
 * Whether a stored review contains this part. Compares `bindId` only for products, because the server stores other
 * parts under a different id.
 */
export const holdsPart = (review: SysScore[], { bindId, bindType, score, evaluateText, buyShow }: ScorePart) =>
  review.some(
    ({ product, ...part }) =>
      containsValues(part, { bindType, score, evaluateText, buyShow }) &&
      (!product?.id || containsValues(product.id, bindId)),
  )
