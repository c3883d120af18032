/** An order is reviewed by its buyer, goods and seller, or with `type` 10 by its seller, who speaks of the buyer. */
import { holds } from '@/sending/sendForm'
import type { ScorePart, SysScore } from '@/types/catalogue'
import { RatingBindType } from '@/types/catalogue'
import type { OrderProduct } from '@/types/order'

/** What one to five stars mean for goods. */
export const meanings = ['', '非常差', '差', '一般', '好', '非常好']

export const sideOf = (type?: string) =>
  type === '10'
    ? ({ isSeller: true, rated: '买家', bindType: RatingBindType.buyer, scoreType: 7 } as const)
    : ({ isSeller: false, rated: '卖家', bindType: RatingBindType.seller, scoreType: 3 } as const)
export type Side = ReturnType<typeof sideOf>

/** "黑胶 LP 海盐蓝", without what stands for goods that come in one kind only. */
export const chosenSpecs = (values: (string | undefined)[] = []) =>
  values.filter((it) => it && it !== 'DEFAULT_SKU').join(' ')
export const specsOf = ({ propertiesList }: OrderProduct) => chosenSpecs(propertiesList?.map(({ value }) => value))

/** Once both sides have spoken, an order has a part of each: the one that this side has written is wanted. */
export const servicePart = (parts: SysScore[], { bindType }: Side) =>
  parts.filter((part) => part.bindType === bindType).at(-1)

/** Whether a review says this, too. Only its goods are known there by the number with which they were sent. */
export const holdsPart = (review: SysScore[], { bindId, bindType, score, evaluateText, buyShow }: ScorePart) =>
  review.some(
    ({ product, ...part }) =>
      holds(part, { bindType, score, evaluateText, buyShow }) && (!product?.id || holds(product.id, bindId)),
  )
