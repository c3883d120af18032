import { reactive } from 'vue'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import type { PagingFields } from '@/kit/pager'
import { signedInUserId, isLogins } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { comment_delete, comment_info, comment_list, comment_replies, moments_fabulous_save } from '@/types/endpoints'
import { type MomentComment, type CommentResponse, InteractionType, type Moment, MomentType } from '@/types/moments'
import { getChangeCount, createSharedState, toggledFlag } from '@/sending/sharedState'
import { sendForm, type FormOutcome } from '@/sending/sendForm'
import { confirmsDeletion, sendStep } from '@/sending/sendStep'
import { MAX_TEXT_LENGTH } from '@/utils/texts'
import { useDraftLookup } from '@/sending/useDraftLookup'
import { adjustCommentCount } from './momentState'

/** Comment prepared for display. Reactive, so that pages update when replies are added. */
export interface ShownComment extends MomentComment {
  commentsNo: number
  /** The replies loaded so far, each with a `toUserId`. */
  plist: MomentComment[]
}

/** What a text replies to: the moment itself (no fields), a comment, or a reply under that comment. */
export interface ReplyTarget {
  comment?: ShownComment
  reply?: MomentComment
}

const REPLIES_PER_PAGE = 20
const COMMENT_TYPE = InteractionType.comment

/** A reply without `toUserId` is addressed to the author of the comment. */
const withRecipients = (replies: CommentResponse[] = [], { userId }: CommentResponse) =>
  replies.map((reply) => ({ ...withDefaults(reply), toUserId: reply.toUserId || userId }))

/** Like state and like count of comments and replies, shared by all pages. */
const likes = createSharedState(
  ({ isPraise, praiseNO }: MomentComment) => reactive({ isPraise, praiseNO }),
  async ({ id, pid }) => {
    const answer = await call('GET', comment_info, { id: pid || id })
    if (!answer.ok) return answer
    const loaded = [answer.data, ...(answer.data?.plist ?? [])].find((it) => it?.id === id)
    return { ok: true, data: loaded && withDefaults(loaded) }
  },
)
export const likesOf = likes.stateOf

/** Likes a comment or removes the like. Redirects signed-out users to the sign-in page. */
export async function likeComment(comment: MomentComment) {
  if (!isLogins(true)) return
  const { id: pid, momentsId } = comment
  const send = () => call('POST', moments_fabulous_save, { type: InteractionType.like, momentsId, pid })
  await likes.toggle(comment, 'isPraise', send, (state) => {
    state.isPraise = toggledFlag(state.isPraise)
    state.praiseNO += state.isPraise ? 1 : -1
  })
}

/** Fills in fields that the server omits when they are empty or 0, and converts counts sent as strings. */
const withDefaults = ({ plist: _replies, ...fields }: CommentResponse): MomentComment => ({
  time: '',
  isPraise: 0,
  ...fields,
  praiseNO: Number(fields.praiseNO ?? 0),
  content: (fields.content ?? '').slice(0, MAX_TEXT_LENGTH),
  userDTO: { id: fields.userId, ...fields.userDTO },
})

export const toShownComment = (comment: CommentResponse): ShownComment =>
  reactive({
    ...withDefaults(comment),
    commentsNo: Number(comment.commentsNo ?? 0),
    plist: withRecipients(comment.plist, comment),
  })

function withLatestLikes(answer: CommentResponse, changeCount: number): ShownComment {
  const comment = toShownComment(answer)
  likes.updateIfNewer(comment, changeCount)
  return comment
}

export async function loadComments(momentsId: Id, pageFields: PagingFields): Promise<Outcome<ShownComment[]>> {
  const changeCount = getChangeCount()
  const answer = await call('GET', comment_list, { ...pageFields, momentsId, type: COMMENT_TYPE, isQueryPid: 1 })
  return answer.ok ? { ok: true, data: answer.data?.map((comment) => withLatestLikes(comment, changeCount)) } : answer
}

/** Loads a comment with all its replies and the moment it belongs to. */
export async function loadComment(id: Id): Promise<Outcome<ShownComment>> {
  const changeCount = getChangeCount()
  const answer = await call('GET', comment_info, { id })
  return answer.ok ? { ok: true, data: answer.data && withLatestLikes(answer.data, changeCount) } : answer
}

/** Number of reply pages loaded per comment. A reloaded comment is a new object and starts again at 0. */
const replyPages = new WeakMap<ShownComment, number>()

export async function loadMoreReplies(comment: ShownComment) {
  const page = (replyPages.get(comment) ?? 0) + 1
  const answer = await callOrNotify(
    'GET',
    comment_replies,
    { page, limit: REPLIES_PER_PAGE, type: COMMENT_TYPE, pid: comment.id },
    { showLoading: false },
  )
  if (!answer.ok) return
  replyPages.set(comment, page)
  const loaded = withRecipients(answer.data, comment)
  // A reply that the viewer has just written is already in the list and comes again with the last page.
  const previousReplies = page === 1 ? [] : comment.plist.filter(({ id }) => !loaded.some((reply) => reply.id === id))
  comment.plist = [...previousReplies, ...loaded]
  // The last page shows the real number of replies: some may have been deleted since the comment was loaded.
  if (loaded.length < REPLIES_PER_PAGE) comment.commentsNo = comment.plist.length
}

/** Loads the replies to a comment, or the latest comments on the moment. */
async function loadLatestTexts(momentsId: Id, comment?: ShownComment): Promise<Outcome<MomentComment[]>> {
  if (!comment) return loadComments(momentsId, { page: 1, limit: 10 })
  const answer = await loadComment(comment.id)
  return answer.ok ? { ok: true, data: answer.data?.plist } : answer
}

/**
 * Responses already added to the comment count. If the user leaves the page and sends the same text again while the
 * first request is in flight, both calls get the same response object.
 */
const countedResponses = new WeakSet<object>()

/**
 * Prepares a new comment or reply and returns the function that sends it, which can be retried without creating
 * duplicates. Loads the latest texts first: users may repeat a text on purpose, so after a dropped response only a new
 * row counts as sent. New replies are added to their comment.
 */
export function createTextSender(moment: Pick<Moment, 'id'> & Partial<Moment>, { comment, reply }: ReplyTarget) {
  const draftLookup = useDraftLookup(
    () => loadLatestTexts(moment.id, comment),
    ({ userId, content }: Partial<MomentComment>) => ({ userId, content }),
  )
  return async (content: string): Promise<FormOutcome<CommentResponse>> => {
    const draft = {
      type: COMMENT_TYPE,
      content,
      momentsId: moment.id,
      momentsType: moment.type === MomentType.question ? moment.type : undefined,
      pid: comment?.id,
      replyId: reply?.id,
      toUserId: (reply ?? comment)?.userId,
    }
    const key = [moment.id, draft.pid, draft.replyId].join()
    const answer = await sendForm(moments_fabulous_save, draft, {
      key,
      ...draftLookup({ userId: signedInUserId(), content }),
    })
    if (!answer.ok && answer.reason !== 'earlier-draft-kept') return answer
    const created = answer.data
    if (!comment) {
      if (!countedResponses.has(answer)) adjustCommentCount(moment.id, 1)
      countedResponses.add(answer)
    } else if (created && !comment.plist.some(({ id }) => id === created.id)) {
      comment.plist.push(...withRecipients([created], comment))
      comment.commentsNo++
    }
    return answer
  }
}

/** Deletes a reply, or a comment with all its replies. */
export async function deleteComment({ id, pid, momentsId }: MomentComment) {
  const isDeleted = await sendStep(comment_delete, { id }, async () => {
    const answer = await call('GET', comment_info, { id: pid || id })
    return answer.ok && answer.data && pid ? !answer.data.plist?.some((it) => it.id === id) : confirmsDeletion(answer)
  })
  if (isDeleted && !pid) adjustCommentCount(momentsId, -1)
  return isDeleted
}
