import { RatingBindType } from '@/types/catalogue'

/** Types of catalogue ratings: music of a record, press ratings of a record, and versions. */
export type CatalogueRatingType = (typeof RatingBindType)['music' | 'press' | 'version']

/** Label of the average score and names of the response fields, by rating type. */
export const ratingKinds = {
  [RatingBindType.music]: {
    averageLabel: '音乐性总评分',
    averageField: 'musicAvg',
    raterCountField: 'musicNo',
    scoreField: 'musicScore',
  },
  [RatingBindType.press]: {
    averageLabel: '唱片总评分',
    averageField: 'recordAvg',
    raterCountField: 'recordNo',
    scoreField: 'recordScore',
  },
  [RatingBindType.version]: {
    averageLabel: '唱片版本总评分',
    averageField: 'musicAvg',
    raterCountField: 'musicNo',
    scoreField: 'musicScore',
  },
} as const
