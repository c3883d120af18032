import {
  api_moments_newCount,
  fabulous_auditCount,
  fabulous_auditPage,
  fabulous_auditUpdateIsSee,
  fabulous_countComment,
  fabulous_delMsg,
  fabulous_seeFabulousCount,
  fabulous_seeFabulousList,
} from '../../src/types/endpoints'
import { MomentType } from '../../src/types/moments'
import { type CommentNotice, CommentSection } from '../../src/types/userCentre'
import type { ApiRequest, Endpoints } from '../endpoints'
import { countSaleNotices } from '../selling/sellerParcels'
import { countUnseenOffers, markOffersSeen } from '../shop/offers'
import { completePaidRequests } from '../shop/purchaseRequestSteps'
import type { Row } from '../table'
import { timeText } from '../time'
import { CLEARED_COMMENT, type Comment } from './community'
import { toUserResponse } from './momentResponses'
import { receivedComments, unseenComments, countUnseenNotes } from './received'

/** Local time without seconds: "2026-03-09 18:05". */
const minuteText = (time: Date) => timeText(time).slice(0, -3)

function toCommentNoticeResponse(
  request: ApiRequest<never>,
  { id, pid, replyId, userId, content, createDate, postId }: Row<Comment>,
) {
  const { posts, comments } = request.world.community
  const answeredComment = comments.find(replyId ?? pid)
  const { type, url, content: postContent } = posts.get(postId)
  const response: CommentNotice = {
    id,
    pid,
    content,
    userDTO: toUserResponse(request, userId),
    createDate: minuteText(createDate),
    superiorFabulousDTO: answeredComment && { content: answeredComment.content },
    momentsDto: { type, content: postContent, url: url.endsWith('.mp4') ? undefined : url.split(',')[0] },
  }
  return response
}

/** Section of the message centre whose comments are requested. */
function requestedSection(request: ApiRequest<{ momentsType: unknown; newsType?: unknown }>) {
  const type = request.number('momentsType')
  if (type === MomentType.productNote) return CommentSection.goods
  // For articles, `newsType` is the section.
  return type === MomentType.articleNote ? request.number('newsType') : CommentSection.community
}

function countUnseenEditNotices({ editNotices }: ApiRequest<never>['world'], userId: number): Record<number, number> {
  const counts: Record<number, number> = {}
  for (const { type, isSeen } of editNotices.of(userId)) if (!isSeen) counts[type] = (counts[type] ?? 0) + 1
  return counts
}

/** Notifications and unread counts: comments, notes, catalogue changes, purchase requests, offers and sales. */
export function noticeRoutes({ get, post }: Endpoints) {
  get(fabulous_seeFabulousList, (request) => {
    const requestedCommentSection = requestedSection(request)
    const received = receivedComments(request.world, request.requireUser().id).filter(
      ({ section }) => section === requestedCommentSection,
    )
    return request.paginate(received).map(({ comment }) => toCommentNoticeResponse(request, comment))
  })
  get(fabulous_seeFabulousCount, (request) => {
    const unseen = unseenComments(request.world, request.requireUser().id)
    const countIn = (countedSection: number) => unseen.filter(({ section }) => section === countedSection).length
    // The app expects keys such as `3_13`, with the section after the underscore.
    return Object.fromEntries(Object.values(CommentSection).map((section) => [`3_${section}`, countIn(section)]))
  })
  get(fabulous_countComment, (request) => unseenComments(request.world, request.requireUser().id).length)
  get(api_moments_newCount, ({ world, user }) => ({
    isNews: user ? countUnseenNotes(world, user.id, MomentType.articleNote) : 0,
    isProduct: user ? countUnseenNotes(world, user.id, MomentType.productNote) : 0,
  }))

  get(fabulous_auditPage, (request) => ({
    list: request
      .paginate(request.world.editNotices.of(request.requireUser().id))
      .map(({ id, type, title, fieldMap, content, createDate }) => ({
        id,
        type,
        title,
        fieldMap,
        content,
        createDate: minuteText(createDate),
      })),
  }))
  get(fabulous_auditCount, (request) => {
    const user = request.requireUser()
    const { world } = request
    // The notices about purchase requests depend on whether their order has been paid.
    completePaidRequests(world, user.id)
    const countsByType = {
      ...world.purchaseRequests.countUnseen(user.id),
      ...countSaleNotices(world, user),
      ...countUnseenOffers(world.offers, user.id),
      ...countUnseenEditNotices(world, user.id),
    }
    return request
      .text('types')
      .split(',')
      .map((type) => ({ type: Number(type), seeCount: countsByType[Number(type)] ?? 0 }))
  })
  post(fabulous_auditUpdateIsSee, (request) => {
    const { offers, editNotices } = request.world
    const { id: userId } = request.requireUser()
    const types = request.json<number[]>('types')?.map(Number) ?? []
    markOffersSeen(offers, userId, types)
    request.world.purchaseRequests.markSeen(userId, types)
    request.world.seenSales.markSeen(userId, types)
    for (const notice of editNotices.of(userId))
      if (types.includes(notice.type)) editNotices.put(notice.id, { ...notice, isSeen: true })
    return null
  })

  // `id` is the id of an edit notice or of a comment. Comments are only removed from the user's notifications.
  post(fabulous_delMsg, (request) => {
    const { editNotices, marks } = request.world
    const { id: userId } = request.requireUser()
    const id = request.number('id')
    if (editNotices.find(id)?.userId === userId) editNotices.remove(id)
    else marks.add(CLEARED_COMMENT, id, userId)
    return null
  })
}
