import type { Id } from '../../src/types/account'
import type { MomentType } from '../../src/types/moments'
import { type Row, Table } from '../table'
import type { Marks } from '../users/marks'

/** A moment as stored: a community post, or a note on an article or product. */
export interface StoredMoment {
  type: MomentType
  /** HTML exactly as submitted; the app sanitizes it before rendering. */
  content: string
  /** URLs of images or of a video, comma-separated. */
  url: string
  userId: number
  createDate: Date
  views: number
  /** Id of the category. */
  treeId?: number
  topicId?: number
  pollId?: number
  /** Ids of the artists that the post is about. */
  starIds: number[]
  recordId?: number
  /** Products that the author has added to the post. */
  productIds: Id[]
  /** Notes only: id of the article or product under which the note was written. */
  subjectId?: number
  /** Only in posts from other clients: id of the post that the app opens instead of this one. */
  originalPostId?: number
  /** Only in posts from other clients: the practice question that the post is about. */
  question?: { id: number; title: string }
}

export interface Comment {
  postId: number
  userId: number
  content: string
  createDate: Date
  /** Replies only: id of the top-level comment. */
  pid?: number
  /** Replies only: the user who is answered. */
  toUserId?: number
  /** Replies to other replies only: id of the answered reply. */
  replyId?: number
}

export interface Poll {
  userId: number
  title: string
  options: { code: number; name: string }[]
  /** Local time: "2026-03-20 20:00". */
  endTime: string
}

export interface StoredTopic {
  title: string
  subtitle?: string
  posterUrl?: string
}

/** Posts, comments, polls and topics. Likes, votes and similar are stored as marks. */
export class Community {
  readonly posts: Table<StoredMoment>
  readonly comments: Table<Comment>
  readonly polls: Table<Poll>
  readonly topics: Table<StoredTopic>

  constructor(original?: Community) {
    this.posts = new Table('该动态不存在或已删除', original?.posts)
    this.comments = new Table('该评论不存在或已删除', original?.comments)
    this.polls = new Table('该投票不存在', original?.polls)
    this.topics = new Table('该话题不存在', original?.topics)
  }

  /** Top-level comments only, without replies. */
  commentsOn = (id: number) => this.comments.all().filter(({ postId, pid }) => postId === id && !pid)
  repliesTo = (commentId: number) => this.comments.all().filter(({ pid }) => pid === commentId)

  removePost(id: number) {
    for (const comment of this.comments.all()) if (comment.postId === id) this.comments.remove(comment.id)
    this.posts.remove(id)
  }
  removeComment(id: number) {
    for (const reply of this.repliesTo(id)) this.comments.remove(reply.id)
    this.comments.remove(id)
  }
}

/**
 * Kinds of marks. Follows use the app's behaviour codes (`behavior/type`), because other endpoints look them up by
 * code.
 */
export const FOLLOWED_USER = '1/11'
export const FOLLOWED_SHOP = '1/60'
export const LIKED_POST = 'liked post'
export const LIKED_COMMENT = 'liked comment'
export const COLLECTED_POST = 'collected post'
export const HIDDEN_POST = 'hidden post'
export const SEEN_COMMENT = 'seen comment'
export const CLEARED_COMMENT = 'cleared comment'
export const SEEN_POST = 'seen post'
/** Kind of mark on a poll, by the users who voted for the option with this code. */
export const voteMark = (code: number) => `voted for ${code}`

export const votersOf = ({ id, options }: Row<Poll>, marks: Marks) =>
  options.flatMap(({ code }) => marks.userIdsOf(voteMark(code), id))

export const hasEnded = ({ endTime }: Poll) => new Date(endTime.replace(/-/g, '/')).getTime() <= Date.now()

/** Counts the users who wrote these posts, commented on them, liked them or voted in their polls. */
export function countParticipants(posts: Row<StoredMoment>[], { comments, polls }: Community, marks: Marks): number {
  const postIds = new Set(posts.map(({ id }) => id))
  const participantIds = new Set(comments.all().flatMap(({ postId, userId }) => (postIds.has(postId) ? userId : [])))
  for (const { id, userId, pollId } of posts) {
    const poll = polls.find(pollId)
    for (const participantId of [userId, ...marks.userIdsOf(LIKED_POST, id), ...(poll ? votersOf(poll, marks) : [])])
      participantIds.add(participantId)
  }
  return participantIds.size
}
