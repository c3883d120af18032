import { RatingBindType, RatingScoreType, type SysScore } from '../../src/types/catalogue'
import type { ApiRequest } from '../endpoints'
import type { Rating } from './ratings'

/** Mark kind (`behavior/type`) of liked ratings. */
export const LIKED_RATING = '3/47'

/**
 * Response for a rating, with the author's current profile. The score of a catalogue entry is in `recordScore` or
 * `musicScore`, not in `score`.
 */
export function toRatingResponse({ world, user }: ApiRequest, rating: Rating): SysScore {
  const isAuthorHidden = rating.isAnonymity === 1 && rating.uid !== user?.id
  const author = isAuthorHidden ? undefined : world.accounts.byId(rating.uid)
  const { id, score, ...rest } = rating
  return {
    ...rest,
    uid: author?.id ?? 0,
    id,
    uniqueId: String(id),
    bindId: 0,
    scoreType: RatingScoreType.catalogueText,
    score: 0,
    [rating.bindType === RatingBindType.press ? 'recordScore' : 'musicScore']: score,
    avatar: author?.avatar,
    nickName: author?.nickName,
    authenticationMsg: author?.authenticationMsg,
    isOpen: 1,
    isLike: world.marks.has(LIKED_RATING, id, user?.id),
    numberLikes: world.marks.count(LIKED_RATING, id),
  }
}
