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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import { COLLECTED_POST, type Comment, LIKED_COMMENT, LIKED_POST, SEEN_COMMENT } from './community'
import { commentRow, replyRow } from './momentRows'

/** Adds a comment to a post, or a reply to a comment, and returns its row. */
function write(asked: Asked) {
  const { accounts, community } = asked.world
  const userId = asked.signedIn().id
  const content = asked.text('content').trim()
  if (!content) throw new Refusal('请输入评论内容')
  if (content.length > MAX_TEXT_LENGTH) throw new Refusal('评论内容太长')
  const post = community.posts.get(asked.number('momentsId'))
  const written = { postId: post.id, userId, content, createDate: new Date() }
  const pid = asked.number('pid')
  if (!pid) return commentRow(asked, community.comments.add(written))
  const above = community.comments.get(pid)
  const replyId = asked.number('replyId')
  if (above.postId !== post.id || above.pid || (replyId && community.comments.get(replyId).pid !== pid))
    throw new Refusal('该评论不存在或已删除')
  const toUserId = accounts.byId(asked.number('toUserId'))?.id ?? above.userId
  return replyRow(asked, community.comments.add({ ...written, pid, toUserId, replyId: replyId || undefined }))
}

function mark(asked: Asked, type: number) {
  const { community, marks } = asked.world
  const user = asked.signedIn().id
  const [post, comment] = [community.posts.get(asked.number('momentsId')).id, asked.number('pid')]
  if (type === FabulousType.collect) marks.toggle(COLLECTED_POST, post, user)
  else if (comment) marks.toggle(LIKED_COMMENT, community.comments.get(comment).id, user)
  else marks.toggle(LIKED_POST, post, user)
  return null
}

/** Users can delete their own comments, all comments on their posts, and replies to their comments. */
function mayDelete({ world: { community } }: Asked, user: number, { postId, userId, pid, toUserId }: Row<Comment>) {
  const answered = pid && (toUserId ?? community.comments.get(pid).userId)
  return [community.posts.get(postId).userId, userId, answered].includes(user)
}

/** Endpoints for comments, likes and collections. */
export function commentRoutes({ get, post }: Endpoints) {
  post(moments_fabulous_save, (asked) => {
    const type = asked.number('type')
    if (type === FabulousType.comment) return write(asked)
    if (type !== FabulousType.like && type !== FabulousType.collect) throw new Refusal('该操作尚未开放')
    return mark(asked, type)
  })
  get(comment_list, (asked) => {
    const { community } = asked.world
    const latestFirst = community.commentsOn(community.posts.get(asked.number('momentsId')).id).reverse()
    return asked.page(latestFirst).map((comment) => commentRow(asked, comment))
  })
  get(comment_replies, (asked) =>
    asked.page(asked.world.community.repliesTo(asked.number('pid'))).map((reply) => replyRow(asked, reply)),
  )
  get(comment_info, (asked) => {
    const { community } = asked.world
    const comment = community.comments.get(asked.number('id'))
    const { id, type, under } = community.posts.get(comment.postId)
    return { ...commentRow(asked, comment, Infinity), momentsDto: { id, type, productIds: under } }
  })
  post(comment_seen, (asked) => {
    const { community, marks } = asked.world
    marks.add(SEEN_COMMENT, community.comments.get(asked.number('id')).id, asked.signedIn().id)
    return null
  })
  post(comment_delete, (asked) => {
    const { community } = asked.world
    const user = asked.signedIn().id
    const comment = community.comments.get(asked.number('id'))
    if (!mayDelete(asked, user, comment)) throw new Refusal('只能删除自己的评论')
    community.removeComment(comment.id)
    return null
  })
}
