/** Filters and sort orders of moment lists. Missing and empty parameters don't filter. */
import { isPostType } from '../../src/community/postKinds'
import { MomentSortOrder } from '../../src/types/moments'
import type { ApiRequest } from '../endpoints'
import type { Row } from '../table'
import { FOLLOWED_USER, HIDDEN_POST, LIKED_POST, type StoredMoment } from './community'

type MomentRow = Row<StoredMoment>

const DAY_MS = 86_400_000
const RECENT_PERIOD_MS = 90 * DAY_MS
const ageMs = ({ createDate }: MomentRow) => Date.now() - createDate.getTime()

/** Creates a filter for the moments of the last 90 days if the request has `dateType=1`, otherwise for all. */
export const isInRequestedPeriod = (request: ApiRequest) => (moment: MomentRow) =>
  request.number('dateType') !== 1 || ageMs(moment) < RECENT_PERIOD_MS

function searchableText(
  { world: { catalogue, community } }: ApiRequest,
  { content, topicId, recordId, starIds }: MomentRow,
): string {
  const artists = starIds.map((id) => catalogue.artists.get(id)?.starName)
  const names = [community.topics.find(topicId)?.title, catalogue.records.get(recordId ?? 0)?.title, ...artists]
  return [content.replace(/<[^>]*>/g, ''), ...names].join('\n').toLowerCase()
}

/** Sort value of the mixed feed: likes and comments raise a moment, age lowers it. */
function popularity({ world: { community, marks } }: ApiRequest, moment: MomentRow): number {
  const interactions = 1 + marks.count(LIKED_POST, moment.id) + 3 * community.commentsOn(moment.id).length
  return interactions / (ageMs(moment) / DAY_MS + 1.5) ** 1.3
}

const sortValues: Partial<Record<number, (request: ApiRequest, moment: MomentRow) => number>> = {
  [MomentSortOrder.mixed]: popularity,
  [MomentSortOrder.mostViewed]: (_, { views }) => views,
  [MomentSortOrder.mostCommented]: ({ world }, { id }) => world.community.commentsOn(id).length,
}

/** Sorts moments by the value for the requested `orderType`, highest first. By default, sorts them newest first. */
function sortMoments(request: ApiRequest, moments: MomentRow[]): MomentRow[] {
  const sortValue = sortValues[request.number('orderType')] ?? ((_, { createDate }) => createDate.getTime())
  // The moments are stored oldest first. Reversing them puts the newest first among those with the same value.
  const momentsWithValue = moments.map((moment) => ({ moment, value: sortValue(request, moment) })).reverse()
  return momentsWithValue.sort((a, b) => b.value - a.value).map(({ moment }) => moment)
}

/** Without a requested type, everything matches except notes on articles and products. */
const isOfType = ({ type }: MomentRow, requestedType: number) =>
  requestedType ? type === requestedType : isPostType(type)

export function filterMoments(request: ApiRequest): MomentRow[] {
  const {
    world: { community, marks },
    user,
  } = request
  const type = request.number('type')
  const authorId = request.number('userId')
  const subjectId = request.number('productIds')
  const topicId = request.number('dialogueId')
  const artistId = request.number('starId')
  const recordId = request.number('libraryId')
  const categoryId = request.number('treeId')
  const search = request.text('searchTitle').trim().toLowerCase()
  const isFollowedOnly = request.number('followed') === 1
  const moments = community.posts
    .all()
    .filter(
      (moment) =>
        isOfType(moment, type) &&
        (!authorId || moment.userId === authorId) &&
        (!subjectId || moment.subjectId === subjectId) &&
        (!topicId || moment.topicId === topicId) &&
        (!artistId || moment.starIds.includes(artistId)) &&
        (!recordId || moment.recordId === recordId) &&
        (!categoryId || moment.treeId === categoryId) &&
        (!isFollowedOnly || marks.has(FOLLOWED_USER, moment.userId, user?.id)) &&
        !marks.has(HIDDEN_POST, moment.id, user?.id) &&
        (!search || searchableText(request, moment).includes(search)),
    )
  return sortMoments(request, moments.filter(isInRequestedPeriod(request)))
}
