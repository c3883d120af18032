import type { RatingBindType } from '@/types/catalogue'

/** Ratings of the catalogue: a record's music, a record by the press, a version. */
export type CatalogueRating = Extract<RatingBindType, 6 | 8 | 9>

/** What their figures are called, on the screen and in the answers. */
export const ratingKinds = {
  6: { total: '音乐性总评分', average: 'musicAvg', raters: 'musicNo', score: 'musicScore' },
  8: { total: '唱片总评分', average: 'recordAvg', raters: 'recordNo', score: 'recordScore' },
  9: { total: '唱片版本总评分', average: 'musicAvg', raters: 'musicNo', score: 'musicScore' },
} as const
