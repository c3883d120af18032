import { RatingBindType } from '@/types/catalogue'

/** Rating types of the catalogue: 6 music of a record, 8 press ratings of a record, 9 version. */
export type CatalogueRatingType = Extract<RatingBindType, 6 | 8 | 9>

/** Label of the average and the names of the response fields, by rating type. */
export const ratingKinds = {
  [RatingBindType.music]: { total: '音乐性总评分', average: 'musicAvg', raters: 'musicNo', score: 'musicScore' },
  [RatingBindType.press]: { total: '唱片总评分', average: 'recordAvg', raters: 'recordNo', score: 'recordScore' },
  [RatingBindType.version]: { total: '唱片版本总评分', average: 'musicAvg', raters: 'musicNo', score: 'musicScore' },
} as const
