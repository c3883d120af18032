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

/** "2026-03-09 18:05" */
const minuteText = (time: Date) => timeText(time).slice(0, -3)

function toCommentNoticeResponse(
  request: ApiRequest<never>,
  { id, pid, replyId, userId, content, createDate, postId }: Row<Comment>,
) {
  const { posts, comments } = request.world.community
  const parent = comments.find(replyId ?? pid)
  const { type, url, content: postContent } = posts.get(postId)
  const notice: CommentNotice = {
    id,
    pid,
    content,
    userDTO: toUserResponse(request, userId),
    createDate: minuteText(createDate),
    superiorFabulousDTO: parent && { content: parent.content },
    momentsDto: { type, content: postContent, url: url.endsWith('.mp4') ? undefined : url.split(',')[0] },
  }
  return notice
}

/** Section of the message centre that a comment list is for. */
function requestedSection(request: ApiRequest<{ momentsType: unknown; newsType?: unknown }>) {
  const type = request.number('momentsType')
  if (type === MomentType.productNote) return CommentSection.goods
  return type === MomentType.articleNote ? request.number('newsType') : CommentSection.community
}

function countUnseenEditNotices({ editNotices }: ApiRequest<never>['world'], user: number): Record<number, number> {
  const counts: Record<number, number> = {}
  for (const { type, isSeen } of editNotices.of(user)) if (!isSeen) counts[type] = (counts[type] ?? 0) + 1
  return counts
}

/** Notifications and unread counts: comments, messages, catalogue changes, offers and sales. */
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
    return Object.fromEntries(
      Object.values(CommentSection).map((it) => [`3_${it}`, unseen.filter(({ section }) => section === it).length]),
    )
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
    completePaidRequests(world, user.id)
    const counts = {
      ...world.purchaseRequests.countUnseen(user.id),
      ...countSaleNotices(world, user),
      ...countUnseenOffers(world.offers, user.id),
      ...countUnseenEditNotices(world, user.id),
    }
    return request
      .text('types')
      .split(',')
      .map((type) => ({ type: Number(type), seeCount: counts[Number(type)] ?? 0 }))
  })
  post(fabulous_auditUpdateIsSee, (request) => {
    const { offers, editNotices } = request.world
    const { id: user } = request.requireUser()
    const types = request.json<number[]>('types')?.map(Number) ?? []
    markOffersSeen(offers, user, types)
    request.world.purchaseRequests.markSeen(user, types)
    request.world.seenSales.markSeen(user, types)
    for (const it of editNotices.of(user)) if (types.includes(it.type)) editNotices.put(it.id, { ...it, isSeen: true })
    return null
  })

  post(fabulous_delMsg, (request) => {
    const { editNotices, marks } = request.world
    const { id: user } = request.requireUser()
    const id = request.number('id')
    if (editNotices.find(id)?.userId === user) editNotices.remove(id)
    else marks.add(CLEARED_COMMENT, id, user)
    return null
  })
}
