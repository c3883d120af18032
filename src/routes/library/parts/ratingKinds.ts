import { RatingBindType } from '@/types/catalogue'

/** Types of catalogue ratings: records rated by users or by the press, and versions rated by users. */
export type CatalogueRatingType = (typeof RatingBindType)['music' | 'press' | 'version']

/** For each type, the label of the average score and the names of the response fields. */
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
