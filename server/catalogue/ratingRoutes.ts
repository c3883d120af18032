import type { RatingBindType, ScorePart } from '../../src/types/catalogue'
import {
  behavior_is,
  behavior_save,
  fabulous_save,
  library_commont_list,
  library_score,
  score_delete,
  score_save,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { isOrderReview, saveOrderReview } from '../orders/reviews'
import { timeText } from '../time'
import { LIKE, ratingRow, TEXT_PART } from './ratingRow'
import type { Rating } from './ratings'

const MUSIC = 6
const VERSION = 9
const SCORE_PART = 5
const READING = 4

function sorted({ world }: Asked, ratings: readonly Rating[], sort: string) {
  const likes = ({ id }: Rating) => world.marks.count(LIKE, id)
  if (sort === 'timeAsc') return [...ratings].reverse()
  if (sort === 'thumbsAsc') return [...ratings].sort((a, b) => likes(a) - likes(b))
  if (sort === 'thumbsDesc') return [...ratings].sort((a, b) => likes(b) - likes(a))
  return [...ratings]
}

/**
 * Saves a rating, which is sent in two parts: the score, and the text with pictures. Order reviews have a part for each
 * rated item or person.
 */
function save(asked: Asked) {
  const author = asked.signedIn()
  const parts = asked.json<ScorePart[]>('scoreList') ?? []
  if (isOrderReview(parts)) return saveOrderReview(asked, parts)
  const [score, text] = [SCORE_PART, TEXT_PART].map((type) => parts.find(({ scoreType }) => scoreType === type))
  const bindType = Number(score?.bindType)
  const entry = asked.world.catalogue.record(asked.number('orderId'))
  if (bindType !== (entry.pid === 0 ? MUSIC : VERSION)) throw new Refusal('该内容不能评分')
  if (!(Number(score?.score) >= 0.5 && Number(score?.score) <= 10)) throw new Refusal('请先评分')
  if ((text?.evaluateText.length ?? 0) > 300) throw new Refusal('评价最多 300 字')
  asked.world.ratings.add({
    uid: author.id,
    bindType: bindType as RatingBindType,
    orderId: entry.id,
    score: Number(score?.score),
    evaluateText: text?.evaluateText ?? '',
    buyShow: text?.buyShow ?? '',
    isAnonymity: asked.flag('isAnonymity'),
    createDate: timeText(new Date()),
  })
  return null
}

/** Endpoints for ratings, and for users' marks on ratings, entries and other content. */
export function ratingRoutes({ get, post }: Endpoints) {
  get(library_score, (asked) => asked.world.ratings.summary(asked.number('bindType'), asked.number('orderId')))
  get(library_commont_list, (asked) => {
    const ratings = asked.world.ratings.of(asked.number('bindType'), asked.number('recordLibraryId'))
    return asked.page(sorted(asked, ratings, asked.text('sort'))).map((rating) => ratingRow(asked, rating))
  })
  post(score_save, save)
  post(score_delete, (asked) => {
    asked.world.ratings.remove(asked.number('uniqueId'), asked.signedIn().id)
    return null
  })

  const behaviour = (asked: Asked) => `${asked.number('behavior')}/${asked.number('type')}`
  get(behavior_is, (asked) => asked.world.marks.has(behaviour(asked), asked.number('bindId'), asked.user?.id))
  post(behavior_save, (asked) => {
    // Views by visitors who aren't signed in are not counted.
    if (!asked.user && asked.number('behavior') === READING) return null
    const mark = [behaviour(asked), asked.number('bindId'), asked.signedIn().id] as const
    // Follows, collections and likes are toggled; reads and accepted agreements are permanent.
    if (asked.number('behavior') <= 3) asked.world.marks.toggle(...mark)
    else asked.world.marks.add(...mark)
    return null
  })
  post(fabulous_save, (asked) => {
    const user = asked.signedIn()
    const type = asked.number('type')
    if (type !== 6 && type !== 7) throw new Refusal('该操作尚未开放')
    asked.world.marks.toggle(String(type), asked.world.catalogue.record(asked.number('momentsId')).id, user.id)
    return null
  })
}
