import { BehaviorCode } from '../../src/types/behavior'
import { RatingBindType, RatingScoreType, type RatingPartDraft } from '../../src/types/catalogue'
import { ShelfKind } from '../../src/types/userHome'
import {
  behavior_is,
  behavior_save,
  fabulous_save,
  library_commont_list,
  library_score,
  score_delete,
  score_save,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { isOrderReview, saveOrderReview } from '../orders/reviews'
import { timeText } from '../time'
import { LIKED_RATING, toRatingResponse } from './ratingResponse'
import type { Rating } from './ratings'

function sortRatings({ world }: ApiRequest, ratings: readonly Rating[], sort: string) {
  const likes = ({ id }: Rating) => world.marks.count(LIKED_RATING, id)
  if (sort === 'timeAsc') return [...ratings].reverse()
  if (sort === 'thumbsAsc') return [...ratings].sort((a, b) => likes(a) - likes(b))
  if (sort === 'thumbsDesc') return [...ratings].sort((a, b) => likes(b) - likes(a))
  return [...ratings]
}

/**
 * Saves a rating of a catalogue entry, which the app sends in two parts: the score, and the text with pictures. Reviews
 * of orders, which have a part for each rated product or user, are passed on to `saveOrderReview`.
 */
function saveRating(request: ApiRequest) {
  const author = request.requireUser()
  const parts = request.json<RatingPartDraft[]>('scoreList') ?? []
  if (isOrderReview(parts)) return saveOrderReview(request, parts)
  const scorePart = parts.find(({ scoreType }) => scoreType === RatingScoreType.catalogueScore)
  const textPart = parts.find(({ scoreType }) => scoreType === RatingScoreType.catalogueText)
  const bindType = Number(scorePart?.bindType)
  // For catalogue entries, `orderId` is the id of the entry.
  const entry = request.world.catalogue.getRecord(request.number('orderId'))
  if (bindType !== (entry.pid === 0 ? RatingBindType.music : RatingBindType.version))
    throw new ApiError('该内容不能评分')
  if (!(Number(scorePart?.score) >= 0.5 && Number(scorePart?.score) <= 10)) throw new ApiError('请先评分')
  if ((textPart?.evaluateText.length ?? 0) > 300) throw new ApiError('评价最多 300 字')
  request.world.ratings.add({
    uid: author.id,
    bindType: bindType as RatingBindType,
    orderId: entry.id,
    score: Number(scorePart?.score),
    evaluateText: textPart?.evaluateText ?? '',
    buyShow: textPart?.buyShow ?? '',
    isAnonymity: request.flag('isAnonymity'),
    createDate: timeText(new Date()),
  })
  return null
}

/** Endpoints for ratings, and for users' marks on ratings, entries and other content. */
export function ratingRoutes({ get, post }: Endpoints) {
  get(library_score, (request) => request.world.ratings.summary(request.number('bindType'), request.number('orderId')))
  get(library_commont_list, (request) => {
    const ratings = request.world.ratings.of(request.number('bindType'), request.number('recordLibraryId'))
    return request
      .paginate(sortRatings(request, ratings, request.text('sort')))
      .map((rating) => toRatingResponse(request, rating))
  })
  post(score_save, saveRating)
  post(score_delete, (request) => {
    request.world.ratings.remove(request.number('uniqueId'), request.requireUser().id)
    return null
  })

  const markKind = (request: ApiRequest) => `${request.number('behavior')}/${request.number('type')}`
  get(behavior_is, (request) => request.world.marks.has(markKind(request), request.number('bindId'), request.user?.id))
  post(behavior_save, (request) => {
    // Articles read by visitors who aren't signed in are not counted.
    if (!request.user && request.number('behavior') === BehaviorCode.readArticle.behavior) return null
    const mark = [markKind(request), request.number('bindId'), request.requireUser().id] as const
    // Follows, collections and likes (1 to 3) are toggled; read articles and accepted agreements stay marked.
    if (request.number('behavior') <= BehaviorCode.likeRating.behavior) request.world.marks.toggle(...mark)
    else request.world.marks.add(...mark)
    return null
  })
  // Marks a record as owned or wanted, or removes the mark. `momentsId` is the id of the record.
  post(fabulous_save, (request) => {
    const user = request.requireUser()
    const type = request.number('type')
    if (type !== ShelfKind.have && type !== ShelfKind.want) throw new ApiError('该操作尚未开放')
    request.world.marks.toggle(String(type), request.world.catalogue.getRecord(request.number('momentsId')).id, user.id)
    return null
  })
}
