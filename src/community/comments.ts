/** What people say under a moment: comments, and the replies under each of them. */
import { reactive } from 'vue'
import { call, callAloud, type Outcome } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
import { viewerId, isLogins } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { comment_delete, comment_info, comment_list, comment_replies, moments_fabulous_save } from '@/types/endpoints'
import { type Fabulous, type FabulousAnswer, FabulousType, type Moment, MomentType } from '@/types/moments'
import { changeClock, keepStates, other } from '@/sending/keptStates'
import { sendForm, type FormOutcome } from '@/sending/sendForm'
import { hasNothing, sendStep } from '@/sending/sendStep'
import { LONGEST_TEXT } from '@/utils/texts'
import { useArrivals } from '@/sending/useArrivals'
import { countComment } from './momentState'

/** A comment as pages show it; they follow its replies. */
export interface ShownComment extends Fabulous {
  commentsNo: number
  /** The replies loaded so far. Each names whom it answers. */
  plist: Fabulous[]
}

/** What a text answers: the moment itself, a comment, or a reply under that comment. */
export interface ReplyTarget {
  comment?: ShownComment
  reply?: Fabulous
}

const REPLIES = 20
const type = FabulousType.comment

/** A reply that names nobody answers the comment above it. */
const addressed = (replies: FabulousAnswer[] = [], { userId }: FabulousAnswer) =>
  replies.map((reply) => ({ ...whole(reply), toUserId: reply.toUserId || userId }))

/** Whether the viewer likes a comment or a reply, and how many do: the same on each page on which it stands. */
const likes = keepStates(
  ({ isPraise, praiseNO }: Fabulous) => reactive({ isPraise, praiseNO }),
  async ({ id, pid }) => {
    const answer = await call('GET', comment_info, { id: pid || id })
    if (!answer.ok) return answer
    const found = [answer.data, ...(answer.data?.plist ?? [])].find((it) => it?.id === id)
    return { ok: true, data: found && whole(found) }
  },
)
export const likesOf = likes.stateOf

/** Likes a comment, or takes it back. Who isn't signed in is asked to. */
export async function likeComment(comment: Fabulous) {
  if (!isLogins(true)) return
  const { id: pid, momentsId } = comment
  const send = () => call('POST', moments_fabulous_save, { type: FabulousType.like, momentsId, pid })
  await likes.turn(comment, 'isPraise', send, (state) => {
    state.isPraise = other(state.isPraise)
    state.praiseNO += state.isPraise ? 1 : -1
  })
}

/** A server leaves out what is empty or nought, and may count in text. */
const whole = ({ plist: _replies, ...said }: FabulousAnswer): Fabulous => ({
  time: '',
  isPraise: 0,
  ...said,
  praiseNO: Number(said.praiseNO ?? 0),
  content: (said.content ?? '').slice(0, LONGEST_TEXT),
  userDTO: { id: said.userId, ...said.userDTO },
})

export const shownComment = (comment: FabulousAnswer): ShownComment =>
  reactive({ ...whole(comment), commentsNo: Number(comment.commentsNo ?? 0), plist: addressed(comment.plist, comment) })

function newest(answer: FabulousAnswer, asked: number): ShownComment {
  const comment = shownComment(answer)
  likes.keepNewest(comment, asked)
  return comment
}

export async function loadComments(momentsId: Id, form: PageForm): Promise<Outcome<ShownComment[]>> {
  const asked = changeClock()
  const answer = await call('GET', comment_list, { ...form, momentsId, type, isQueryPid: 1 })
  return answer.ok ? { ok: true, data: answer.data?.map((comment) => newest(comment, asked)) } : answer
}

/** One comment with all its replies, and the moment to which it belongs. */
export async function loadComment(id: Id): Promise<Outcome<ShownComment>> {
  const asked = changeClock()
  const answer = await call('GET', comment_info, { id })
  return answer.ok ? { ok: true, data: answer.data && newest(answer.data, asked) } : answer
}

/** How many pages of its replies a comment has got. A comment that is loaded anew begins again. */
const replyPages = new WeakMap<ShownComment, number>()

export async function moreReplies(comment: ShownComment) {
  const page = (replyPages.get(comment) ?? 0) + 1
  const answer = await callAloud('GET', comment_replies, { page, limit: REPLIES, type, pid: comment.id }, false)
  if (!answer.ok) return
  replyPages.set(comment, page)
  const found = addressed(answer.data, comment)
  // The viewer's own new reply stands at the end already, and comes once more with the last page.
  const known = page === 1 ? [] : comment.plist.filter(({ id }) => !found.some((reply) => reply.id === id))
  comment.plist = [...known, ...found]
  // Others may have deleted theirs: then there are fewer than the comment has said.
  if (found.length < REPLIES) comment.commentsNo = comment.plist.length
}

/** What people have said under a comment, or the latest under the moment itself. */
async function textsUnder(momentsId: Id, comment?: ShownComment): Promise<Outcome<Fabulous[]>> {
  if (!comment) return loadComments(momentsId, { page: 1, limit: 10 })
  const answer = await loadComment(comment.id)
  return answer.ok ? { ok: true, data: answer.data?.plist } : answer
}

/** Who has left the page and written the same again gets the answer of the first one: it counts once. */
const counted = new WeakSet<object>()

/**
 * Begins a text: people say the same again, so it learns what is there already. The function given back sends it, once
 * however often it is tried, and answers its row, or that of an earlier text that has arrived after all. A reply then stands
 * under its comment already.
 */
export function beginText(moment: Pick<Moment, 'id'> & Partial<Moment>, { comment, reply }: ReplyTarget) {
  const arrived = useArrivals(
    () => textsUnder(moment.id, comment),
    ({ userId, content }: Partial<Fabulous>) => ({ userId, content }),
  )
  return async (content: string): Promise<FormOutcome<FabulousAnswer>> => {
    const draft = {
      type,
      content,
      momentsId: moment.id,
      momentsType: moment.type === MomentType.question ? moment.type : undefined,
      pid: comment?.id,
      replyId: reply?.id,
      toUserId: (reply ?? comment)?.userId,
    }
    const key = [moment.id, draft.pid, draft.replyId].join()
    const answer = await sendForm(moments_fabulous_save, draft, { key, ...arrived({ userId: viewerId(), content }) })
    if (!answer.ok && answer.why !== 'earlier') return answer
    const written = answer.data
    if (!comment) {
      if (!counted.has(answer)) countComment(moment.id, 1)
      counted.add(answer)
    } else if (written && !comment.plist.some(({ id }) => id === written.id)) {
      comment.plist.push(...addressed([written], comment))
      comment.commentsNo++
    }
    return answer
  }
}

/** Deletes a comment with its replies, or one reply. */
export async function deleteComment({ id, pid, momentsId }: Fabulous) {
  const isDone = await sendStep(comment_delete, { id }, async () => {
    const answer = await call('GET', comment_info, { id: pid || id })
    return answer.ok && answer.data && pid ? !answer.data.plist?.some((it) => it.id === id) : hasNothing(answer)
  })
  if (isDone && !pid) countComment(momentsId, -1)
  return isDone
}
