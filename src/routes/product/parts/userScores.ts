/**
 * Which ratings of a user a page shows: those of the goods they sold, or those of them as a seller or as a buyer. Value
 * of `searchType` in the review page's query.
 */
export const ReviewSearchType = { goods: 1, seller: 3, buyer: 5 } as const

/** Formats an average rating. Users without ratings have a score of 5. */
export const formatScore = (score?: number) => Number(score || 5).toFixed(1)
