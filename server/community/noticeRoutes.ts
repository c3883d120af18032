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
import type { Asked, Endpoints } from '../answer'
import { saleNotices } from '../selling/sales'
import { offerNews, seeOffers } from '../shop/offers'
import { settleRequests } from '../shop/purchaseRequestSteps'
import type { Row } from '../table'
import { timeText } from '../time'
import { CLEARED_COMMENT, type Comment } from './community'
import { userDTO } from './momentRows'
import { receivedComments, unseenComments, unseenMessages } from './received'

/** "2026-03-09 18:05" */
const minute = (time: Date) => timeText(time).slice(0, -3)

function noticeRow(asked: Asked<never>, { id, pid, replyId, userId, content, createDate, postId }: Row<Comment>) {
  const { posts, comments } = asked.world.community
  const answered = comments.find(replyId ?? pid)
  const { type, url, content: words } = posts.get(postId)
  const notice: CommentNotice = {
    id,
    pid,
    content,
    userDTO: userDTO(asked, userId),
    createDate: minute(createDate),
    superiorFabulousDTO: answered && { content: answered.content },
    momentsDto: { type, content: words, url: url.endsWith('.mp4') ? undefined : url.split(',')[0] },
  }
  return notice
}

/** Section of the message centre that a comment list is for. */
function sectionOf(asked: Asked<{ momentsType: unknown; newsType?: unknown }>) {
  const type = asked.number('momentsType')
  if (type === MomentType.message) return CommentSection.goods
  return type === MomentType.interaction ? asked.number('newsType') : CommentSection.community
}

function editNews({ editNotices }: Asked<never>['world'], user: number): Record<number, number> {
  const news: Record<number, number> = {}
  for (const { type, isSeen } of editNotices.of(user)) if (!isSeen) news[type] = (news[type] ?? 0) + 1
  return news
}

/** Notifications and unread counts: comments, messages, catalogue changes, offers and sales. */
export function noticeRoutes({ get, post }: Endpoints) {
  get(fabulous_seeFabulousList, (asked) => {
    const wanted = sectionOf(asked)
    const received = receivedComments(asked.world, asked.signedIn().id).filter(({ section }) => section === wanted)
    return asked.page(received).map(({ comment }) => noticeRow(asked, comment))
  })
  get(fabulous_seeFabulousCount, (asked) => {
    const unseen = unseenComments(asked.world, asked.signedIn().id)
    return Object.fromEntries(
      Object.values(CommentSection).map((it) => [`3_${it}`, unseen.filter(({ section }) => section === it).length]),
    )
  })
  get(fabulous_countComment, (asked) => unseenComments(asked.world, asked.signedIn().id).length)
  get(api_moments_newCount, ({ world, user }) => ({
    isNews: user ? unseenMessages(world, user.id, MomentType.interaction) : 0,
    isProduct: user ? unseenMessages(world, user.id, MomentType.message) : 0,
  }))

  get(fabulous_auditPage, (asked) => ({
    list: asked
      .page(asked.world.editNotices.of(asked.signedIn().id))
      .map(({ id, type, title, fieldMap, content, createDate }) => ({
        id,
        type,
        title,
        fieldMap,
        content,
        createDate: minute(createDate),
      })),
  }))
  get(fabulous_auditCount, (asked) => {
    const user = asked.signedIn()
    const { world } = asked
    settleRequests(world, user.id)
    const news = {
      ...world.purchaseRequests.news(user.id),
      ...saleNotices(world, user),
      ...offerNews(world.offers, user.id),
      ...editNews(world, user.id),
    }
    return asked
      .text('types')
      .split(',')
      .map((type) => ({ type: Number(type), seeCount: news[Number(type)] ?? 0 }))
  })
  post(fabulous_auditUpdateIsSee, (asked) => {
    const { offers, editNotices } = asked.world
    const { id: user } = asked.signedIn()
    const types = asked.json<number[]>('types')?.map(Number) ?? []
    seeOffers(offers, user, types)
    asked.world.purchaseRequests.see(user, types)
    asked.world.seenSales.see(user, types)
    for (const it of editNotices.of(user)) if (types.includes(it.type)) editNotices.put(it.id, { ...it, isSeen: true })
    return null
  })

  post(fabulous_delMsg, (asked) => {
    const { editNotices, marks } = asked.world
    const { id: user } = asked.signedIn()
    const id = asked.number('id')
    if (editNotices.find(id)?.userId === user) editNotices.remove(id)
    else marks.add(CLEARED_COMMENT, id, user)
    return null
  })
}
