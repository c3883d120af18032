/**
 * Helpers for order reviews. The buyer rates the products and the seller; with `type` 10, the seller rates the buyer.
 */
import { containsValues } from '@/sending/sendForm'
import { RatingBindType, type SysScore, type RatingPartDraft, RatingScoreType } from '@/types/catalogue'
import type { OrderProduct } from '@/types/order'

/** Labels for one to five stars in product ratings. */
export const scoreLabels = ['', '非常差', '差', '一般', '好', '非常好']

export const reviewSideOf = (type?: string) =>
  Number(type) === RatingBindType.buyer
    ? ({
        isSeller: true,
        ratedParty: '买家',
        bindType: RatingBindType.buyer,
        scoreType: RatingScoreType.buyer,
      } as const)
    : ({
        isSeller: false,
        ratedParty: '卖家',
        bindType: RatingBindType.seller,
        scoreType: RatingScoreType.seller,
      } as const)
export type ReviewSide = ReturnType<typeof reviewSideOf>

/** Joins the chosen specifications, such as "黑胶 LP 海盐蓝". Leaves out the placeholder of products without variants. */
export const joinSpecs = (values: (string | undefined)[] = []) =>
  values.filter((it) => it && it !== 'DEFAULT_SKU').join(' ')
export const specsOf = ({ propertiesList }: OrderProduct) => joinSpecs(propertiesList?.map(({ value }) => value))

/**
 * Returns the rating that this side has given the other party. Once both have rated each other, `ratings` contains two.
 */
export const findPartyRating = (ratings: SysScore[], { bindType }: ReviewSide) =>
  ratings.filter((rating) => rating.bindType === bindType).at(-1)

/**
 * Whether a stored review contains this rating. Compares `bindId` only for products, because the server stores ratings
 * of buyers and sellers under a different id.
 */
export const containsRating = (
  review: SysScore[],
  { bindId, bindType, score, evaluateText, buyShow }: RatingPartDraft,
) =>
  review.some(
    ({ product, ...part }) =>
      containsValues(part, { bindType, score, evaluateText, buyShow }) &&
      (!product?.id || containsValues(product.id, bindId)),
  )
