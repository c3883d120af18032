/** Helpers for order reviews: the buyer rates the products and the seller, and the seller rates the buyer. */
import { containsValues } from '@/sending/sendForm'
import { RatingBindType, type SysScore, type RatingPartDraft, RatingScoreType } from '@/types/catalogue'
import type { OrderProduct } from '@/types/order'

/** Labels of product ratings; the index is the number of stars. */
export const scoreLabels = ['', '非常差', '差', '一般', '好', '非常好']

/**
 * Returns who writes the review, and the codes for their rating of the other party. `type` is a query parameter of the
 * review pages: 10 if the seller rates the buyer.
 */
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

/** Joins a product's specifications, such as "黑胶 LP 海盐蓝". "DEFAULT_SKU" stands for a product without variants. */
export const joinSpecs = (values: (string | undefined)[] = []) =>
  values.filter((it) => it && it !== 'DEFAULT_SKU').join(' ')
export const specsOf = ({ propertiesList }: OrderProduct) => joinSpecs(propertiesList?.map(({ value }) => value))

/** Finds the rating that this side has given the other party. `ratings` may also contain the one it has received. */
export const findPartyRating = (ratings: SysScore[], { bindType }: ReviewSide) =>
  ratings.filter((rating) => rating.bindType === bindType).at(-1)

/**
 * Whether the server has stored this rating. Compares `bindId` only for products, because the server stores ratings of
 * buyers and sellers under a different id.
 */
export const containsRating = (
  storedRatings: SysScore[],
  { bindId, bindType, score, evaluateText, buyShow }: RatingPartDraft,
) =>
  storedRatings.some(
    ({ product, ...part }) =>
      containsValues(part, { bindType, score, evaluateText, buyShow }) &&
      (!product?.id || containsValues(product.id, bindId)),
  )
