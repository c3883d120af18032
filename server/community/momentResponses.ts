/**
 * Builds the responses for moments, comments and polls. Ids are replaced by the data that the app shows, and
 * `isPraise`, `isCollection` and `isVote` apply to the current user.
 */
import type { Flag } from '../../src/types/account'
import {
  type MomentComment,
  FabulousType,
  type Moment,
  type PollDetail,
  type CommunityUser,
} from '../../src/types/moments'
import type { ApiRequest } from '../endpoints'
import { toYuan } from '../shop/prices'
import type { Row } from '../table'
import { relativeTime } from '../time'
import {
  COLLECTED_POST,
  type Comment,
  hasEnded,
  LIKED_COMMENT,
  LIKED_POST,
  type Poll,
  type StoredMoment,
  voteMark,
  votersOf,
} from './community'
import { categories } from './categories'

const toFlag = (condition: boolean): Flag => (condition ? 1 : 0)

/** `isLandlord` marks the author of the post. It is always 0 without `postAuthorId`. */
export function toUserResponse({ world }: ApiRequest, id: number, postAuthorId?: number): CommunityUser {
  const { avatar, nickName, provinceName, cityName, isApiUser } = world.accounts.byId(id)!
  return { id, avatar, nickName, provinceName, cityName, isApiUser, isLandlord: toFlag(id === postAuthorId) }
}

export function toPollResponse({ world: { marks }, user }: ApiRequest, poll: Row<Poll>): PollDetail {
  const { id, title, endTime, options } = poll
  const voterCount = votersOf(poll, marks).length
  const optionsWithVotes = options.map(({ code, name }) => {
    const count = marks.count(voteMark(code), id)
    const isVote = toFlag(marks.has(voteMark(code), id, user?.id))
    return { code, name, count, proportion: voterCount ? Math.round((count / voterCount) * 100) : 0, isVote }
  })
  return {
    id,
    title,
    endTime,
    optionJson: JSON.stringify(optionsWithVotes),
    isEnd: toFlag(hasEnded(poll)),
    isVote: toFlag(optionsWithVotes.some(({ isVote }) => isVote)),
  }
}

/** Undefined if the post has no record, or if the record was removed from the catalogue. */
function toRecordResponse({ world }: ApiRequest, id?: number): Moment['recordLibrary'] {
  const record = world.catalogue.records.get(id ?? 0)
  if (!record) return undefined
  const { pid, title, pic, star, fieldMap } = record
  const { englishName, chineseName, Issue_date } = fieldMap
  return { id: record.id, pid, title, pic, star, fieldMap: { englishName, chineseName, Issue_date } }
}

const toArtistResponses = ({ world }: ApiRequest, ids: number[]): Moment['singerStar'] =>
  ids.flatMap((id) => {
    const artist = world.catalogue.artists.get(id)
    if (!artist) return []
    const { artist_english_name, artist_chinese_name } = artist.fieldMap
    return { id, starName: artist.starName, pic: artist.pic, fieldMap: { artist_english_name, artist_chinese_name } }
  })

export const toProductResponses = ({ world }: ApiRequest, ids: StoredMoment['productIds']): Moment['products'] =>
  ids.flatMap((productId) => {
    const product = world.products.find(Number(productId))
    return product
      ? { id: product.id, title: product.title, pic: product.pic, salePrice: toYuan(product.skus[0]!.price) }
      : []
  })

export function toMomentResponse(request: ApiRequest, post: Row<StoredMoment>): Moment {
  const {
    world: { accounts, community, marks },
    user,
  } = request
  const { id, type, content, url, userId } = post
  const poll = community.polls.find(post.pollId)
  const topic = community.topics.find(post.topicId)
  return {
    id,
    type,
    content,
    url,
    userId,
    userDTO: toUserResponse(request, userId),
    authenticationMsg: accounts.byId(userId)?.authenticationMsg,
    time: relativeTime(post.createDate),
    count: {
      browseCount: post.views,
      fabulousCount: marks.count(LIKED_POST, id),
      commentCount: community.commentsOn(id).length,
    },
    isPraise: toFlag(marks.has(LIKED_POST, id, user?.id)),
    isCollection: toFlag(marks.has(COLLECTED_POST, id, user?.id)),
    qyPoll: poll && toPollResponse(request, poll),
    qyDialogu: topic && { id: topic.id, title: topic.title },
    singerStar: toArtistResponses(request, post.starIds),
    recordLibrary: toRecordResponse(request, post.recordId),
    treeId: post.treeId,
    treeTitle: categories.find((it) => it.id === post.treeId)?.name,
    products: toProductResponses(request, post.productIds),
    source: post.originalPostId ?? 0,
    question: post.question,
    productIds: post.subjectId,
  }
}

/** Response for a reply, or for a comment without its replies. */
export function toReplyResponse(request: ApiRequest, comment: Row<Comment>): MomentComment {
  const {
    world: { accounts, community, marks },
    user,
  } = request
  const { id, postId, userId, content, pid, replyId, toUserId } = comment
  const postAuthorId = community.posts.get(postId).userId
  return {
    id,
    type: FabulousType.comment,
    momentsId: postId,
    userId,
    userDTO: toUserResponse(request, userId, postAuthorId),
    authenticationMsg: accounts.byId(userId)?.authenticationMsg,
    content,
    time: relativeTime(comment.createDate),
    praiseNO: marks.count(LIKED_COMMENT, id),
    isPraise: toFlag(marks.has(LIKED_COMMENT, id, user?.id)),
    pid,
    replyId,
    toUserId,
    toUserDTO: toUserId ? toUserResponse(request, toUserId, postAuthorId) : undefined,
  }
}

/** Response for a comment with its first replies. */
export function toCommentResponse(
  request: ApiRequest,
  comment: Row<Comment>,
  { maxReplies } = { maxReplies: 3 },
): MomentComment {
  const replies = request.world.community.repliesTo(comment.id)
  const plist = replies.slice(0, maxReplies).map((reply) => toReplyResponse(request, reply))
  return { ...toReplyResponse(request, comment), commentsNo: replies.length, plist }
}
