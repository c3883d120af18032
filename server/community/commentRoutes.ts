import {
  comment_delete,
  comment_info,
  comment_list,
  comment_replies,
  comment_seen,
  moments_fabulous_save,
} from '../../src/types/endpoints'
import { FabulousType } from '../../src/types/moments'
import { MAX_TEXT_LENGTH } from '../../src/utils/texts'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import { COLLECTED_POST, type Comment, LIKED_COMMENT, LIKED_POST, SEEN_COMMENT } from './community'
import { toCommentResponse, toReplyResponse } from './momentResponses'

/** Adds a comment to a post, or a reply to a comment. */
function saveComment(request: ApiRequest) {
  const { accounts, community } = request.world
  const userId = request.requireUser().id
  const content = request.text('content').trim()
  if (!content) throw new ApiError('请输入评论内容')
  if (content.length > MAX_TEXT_LENGTH) throw new ApiError('评论内容太长')
  const post = community.posts.get(request.number('momentsId'))
  const fields = { postId: post.id, userId, content, createDate: new Date() }
  const pid = request.number('pid')
  if (!pid) return toCommentResponse(request, community.comments.add(fields))
  const parentComment = community.comments.get(pid)
  const replyId = request.number('replyId')
  // `pid` must be a comment on this post, and `replyId` another reply to that comment.
  if (parentComment.postId !== post.id || parentComment.pid || (replyId && community.comments.get(replyId).pid !== pid))
    throw new ApiError('该评论不存在或已删除')
  const toUserId = accounts.byId(request.number('toUserId'))?.id ?? parentComment.userId
  return toReplyResponse(request, community.comments.add({ ...fields, pid, toUserId, replyId: replyId || undefined }))
}

/** Likes or collects a post, or likes a comment (`pid`). The second request takes the like or the collection back. */
function toggleMark(request: ApiRequest, type: number) {
  const { community, marks } = request.world
  const userId = request.requireUser().id
  const postId = community.posts.get(request.number('momentsId')).id
  const commentId = request.number('pid')
  if (type === FabulousType.collect) marks.toggle(COLLECTED_POST, postId, userId)
  else if (commentId) marks.toggle(LIKED_COMMENT, community.comments.get(commentId).id, userId)
  else marks.toggle(LIKED_POST, postId, userId)
  return null
}

/** Users can delete their own comments, all comments on their posts, and replies addressed to them. */
function canDelete(
  { world: { community } }: ApiRequest,
  currentUserId: number,
  { postId, userId, pid, toUserId }: Row<Comment>,
) {
  const repliedToUserId = pid && (toUserId ?? community.comments.get(pid).userId)
  return [community.posts.get(postId).userId, userId, repliedToUserId].includes(currentUserId)
}

/** Endpoints for comments, likes and collections. */
export function commentRoutes({ get, post }: Endpoints) {
  post(moments_fabulous_save, (request) => {
    const type = request.number('type')
    if (type === FabulousType.comment) return saveComment(request)
    if (type !== FabulousType.like && type !== FabulousType.collect) throw new ApiError('该操作尚未开放')
    return toggleMark(request, type)
  })
  get(comment_list, (request) => {
    const { community } = request.world
    const newestFirst = community.commentsOn(community.posts.get(request.number('momentsId')).id).reverse()
    return request.paginate(newestFirst).map((comment) => toCommentResponse(request, comment))
  })
  get(comment_replies, (request) =>
    request
      .paginate(request.world.community.repliesTo(request.number('pid')))
      .map((reply) => toReplyResponse(request, reply)),
  )
  get(comment_info, (request) => {
    const { community } = request.world
    const comment = community.comments.get(request.number('id'))
    const { id, type, subjectId } = community.posts.get(comment.postId)
    return {
      ...toCommentResponse(request, comment, { maxReplies: Infinity }),
      momentsDto: { id, type, productIds: subjectId },
    }
  })
  post(comment_seen, (request) => {
    const { community, marks } = request.world
    marks.add(SEEN_COMMENT, community.comments.get(request.number('id')).id, request.requireUser().id)
    return null
  })
  post(comment_delete, (request) => {
    const { community } = request.world
    const userId = request.requireUser().id
    const comment = community.comments.get(request.number('id'))
    if (!canDelete(request, userId, comment)) throw new ApiError('只能删除自己的评论')
    community.removeComment(comment.id)
    return null
  })
}
