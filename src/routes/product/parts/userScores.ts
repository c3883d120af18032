/**
 * Value of `searchType` in the review page's query: ratings of the goods that a user sold, of the user as a seller, or
 * as a buyer.
 */
export const ReviewSearchType = { goods: 1, seller: 3, buyer: 5 } as const

/** Formats an average rating. Users without ratings have a score of 5. */
export const formatScore = (score?: number) => (Number(score) || 5).toFixed(1)
