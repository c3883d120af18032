import { reactive } from 'vue'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
import { requireSignIn, signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { comment_delete, comment_info, comment_list, comment_replies, moments_fabulous_save } from '@/types/endpoints'
import { type MomentComment, type CommentResponse, FabulousType, type Moment, MomentType } from '@/types/moments'
import { getChangeCount, createSharedState, toggledFlag } from '@/sending/sharedState'
import { sendForm, type FormOutcome } from '@/sending/sendForm'
import { confirmsDeletion, sendIrreversible } from '@/sending/sendIrreversible'
import { MAX_TEXT_LENGTH } from '@/utils/texts'
import { useDraftLookup } from '@/sending/useDraftLookup'
import { adjustCommentCount } from './momentState'

/** Comment prepared for display. Reactive, so that pages update when replies are added. */
export interface ShownComment extends MomentComment {
  /** Number of replies, including those not loaded yet. */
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

/** A reply without `toUserId` is addressed to the author of the comment. */
const withRecipients = (replies: CommentResponse[] = [], { userId }: CommentResponse) =>
  replies.map((reply) => ({ ...withDefaults(reply), toUserId: reply.toUserId || userId }))

/** For each comment and reply: whether the user likes it, and its number of likes. Shared by all pages. */
const likes = createSharedState(
  ({ isPraise, praiseNO }: MomentComment) => reactive({ isPraise, praiseNO }),
  async ({ id, pid }) => {
    // A reply can be loaded only with its comment, whose id is `pid`.
    const response = await call('GET', comment_info, { id: pid || id })
    if (!response.ok) return response
    const commentAndReplies = [response.data, ...(response.data?.plist ?? [])]
    const reloaded = commentAndReplies.find((it) => it?.id === id)
    return { ok: true, data: reloaded && withDefaults(reloaded) }
  },
)
export const likesOf = likes.stateOf

/** Likes a comment or removes the like. */
export async function likeComment(comment: MomentComment) {
  if (!requireSignIn()) return
  const { id: pid, momentsId } = comment // The endpoint expects the id of the liked comment or reply as `pid`.
  const send = () => call('POST', moments_fabulous_save, { type: FabulousType.like, momentsId, pid })
  await likes.toggle(comment, 'isPraise', send, (state) => {
    state.isPraise = toggledFlag(state.isPraise)
    state.praiseNO += state.isPraise ? 1 : -1
  })
}

/**
 * Fills in fields that the server omits when they are empty or 0, converts counts sent as strings, truncates long texts
 * and removes the replies.
 */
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

/** Prepares a comment for display, and updates its likes on all pages. */
function receiveComment(response: CommentResponse, countAtRequest: number): ShownComment {
  const comment = toShownComment(response)
  likes.updateIfNewer(comment, countAtRequest)
  return comment
}

export async function loadComments(momentsId: Id, pageFields: PageForm): Promise<Outcome<ShownComment[]>> {
  const countAtRequest = getChangeCount()
  const response = await call('GET', comment_list, {
    ...pageFields,
    momentsId,
    type: FabulousType.comment,
    isQueryPid: 1,
  })
  return response.ok
    ? { ok: true, data: response.data?.map((comment) => receiveComment(comment, countAtRequest)) }
    : response
}

/** Loads a comment with all its replies. */
export async function loadComment(id: Id): Promise<Outcome<ShownComment>> {
  const countAtRequest = getChangeCount()
  const response = await call('GET', comment_info, { id })
  return response.ok ? { ok: true, data: response.data && receiveComment(response.data, countAtRequest) } : response
}

/** Number of reply pages loaded per comment. A reloaded comment is a new object and starts again at 0. */
const replyPages = new WeakMap<ShownComment, number>()

export async function loadMoreReplies(comment: ShownComment) {
  const page = (replyPages.get(comment) ?? 0) + 1
  const response = await callOrNotify(
    'GET',
    comment_replies,
    { page, limit: REPLIES_PER_PAGE, type: FabulousType.comment, pid: comment.id },
    { showLoading: false },
  )
  if (!response.ok) return
  replyPages.set(comment, page)
  const newReplies = withRecipients(response.data, comment)
  const isLoadedAgain = ({ id }: MomentComment) => newReplies.some((reply) => reply.id === id)
  // A reply that the viewer has just written is already in the list, and the last page contains it again.
  const previousReplies = page === 1 ? [] : comment.plist.filter((reply) => !isLoadedAgain(reply))
  comment.plist = [...previousReplies, ...newReplies]
  // After the last page, the real number of replies is known: some may have been deleted in the meantime.
  if (newReplies.length < REPLIES_PER_PAGE) comment.commentsNo = comment.plist.length
}

/** Loads the replies to a comment, or without a comment, the latest comments on the moment. */
async function loadLatestTexts(momentsId: Id, comment?: ShownComment): Promise<Outcome<MomentComment[]>> {
  if (!comment) return loadComments(momentsId, { page: 1, limit: 10 })
  const response = await loadComment(comment.id)
  return response.ok ? { ok: true, data: response.data?.plist } : response
}

/**
 * Responses already added to the comment count. If the user leaves the page and sends the same text again while the
 * first request is in flight, both calls get the same response object.
 */
const countedResponses = new WeakSet<object>()

/**
 * Returns the function that sends a new comment or reply. Calling it again after a failure creates no duplicate. New
 * replies are added to their comment.
 */
export function createTextSender(moment: Pick<Moment, 'id'> & Partial<Moment>, { comment, reply }: ReplyTarget) {
  const draftLookup = useDraftLookup(
    () => loadLatestTexts(moment.id, comment),
    ({ userId, content }: Partial<MomentComment>) => ({ userId, content }),
  )
  return async (content: string): Promise<FormOutcome<CommentResponse>> => {
    const draft = {
      type: FabulousType.comment,
      content,
      momentsId: moment.id,
      momentsType: moment.type === MomentType.question ? moment.type : undefined,
      pid: comment?.id,
      replyId: reply?.id,
      toUserId: (reply ?? comment)?.userId,
    }
    const key = [moment.id, draft.pid, draft.replyId].join()
    const response = await sendForm(moments_fabulous_save, draft, {
      key,
      ...draftLookup({ userId: signedInUserId(), content }),
    })
    // `earlier-draft-kept`: an earlier text has reached the server after all, and is added like a new one.
    if (!response.ok && response.reason !== 'earlier-draft-kept') return response
    const saved = response.data
    if (!comment) {
      if (!countedResponses.has(response)) adjustCommentCount(moment.id, 1)
      countedResponses.add(response)
    } else if (saved && !comment.plist.some(({ id }) => id === saved.id)) {
      comment.plist.push(...withRecipients([saved], comment))
      comment.commentsNo++
    }
    return response
  }
}

/** Deletes a reply, or a comment with all its replies. */
export async function deleteComment({ id, pid, momentsId }: MomentComment) {
  const isDeleted = await sendIrreversible(comment_delete, { id }, async () => {
    const response = await call('GET', comment_info, { id: pid || id })
    if (pid && response.ok && response.data) return !response.data.plist?.some((reply) => reply.id === id)
    return confirmsDeletion(response)
  })
  if (isDeleted && !pid) adjustCommentCount(momentsId, -1)
  return isDeleted
}
