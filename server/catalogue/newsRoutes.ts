import { ContentReviewState } from '../../src/types/contributions'
import {
  news_calendar,
  news_composite_count,
  news_count,
  news_delete,
  news_info,
  news_list,
  news_save,
} from '../../src/types/endpoints'
import { type NewsDraft, NewsKind } from '../../src/types/news'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { timeText } from '../time'
import { faultOf, REVIEW_SECONDS } from './contributions'
import type { Article, StoredNews } from './articles'
import { calendarDays, listed, newsRow, ofKind } from './news'

const { waiting, accepted, refused } = ContentReviewState

function ownArticles(asked: Asked<never>) {
  const { id } = asked.signedIn()
  return asked.world.news.all().filter(({ uid }) => uid === id)
}

function ownArticle(asked: Asked<{ id?: unknown }>): Article {
  const article = asked.world.news.get(asked.number('id'))
  if (article.uid !== asked.signedIn().id) throw new Refusal('只能修改自己发布的内容')
  return article
}

/** Saves an article. Wanted posts are published immediately, all other kinds after a review. */
function save(asked: Asked<NewsDraft>) {
  const { news, agenda } = asked.world
  const { id: uid, nickName } = asked.signedIn()
  const known = asked.number('id') ? ownArticle(asked) : undefined
  const sent = (name: keyof NewsDraft) => asked.text(name) || undefined
  const type = asked.number('type')
  const article: StoredNews = {
    uid,
    user: { id: uid, nickName },
    createDate: known?.createDate ?? timeText(new Date()),
    browseCount: known?.browseCount ?? 0,
    type,
    state: type === NewsKind.wanted ? accepted : waiting,
    title: asked.text('title'),
    pic: asked.text('pic'),
    isAnonymous: asked.flag('isAnonymous'),
    details: sent('details'),
    releaseTime: sent('releaseTime'),
    languages: sent('languages'),
    musicType: sent('musicType'),
    productCategory: sent('productCategory'),
    idealPrice: sent('idealPrice'),
    params: sent('params'),
    purchaseType: asked.number('purchaseType') || undefined,
    recordLibraryId: asked.number('recordLibraryId') || undefined,
    rankId: asked.json<{ rankId?: number }>('params')?.rankId,
  }
  const { id } = known ? news.put(known.id, article) : news.add(article)
  agenda.later(REVIEW_SECONDS, () => {
    const now = news.find(id)
    if (now?.state !== waiting) return
    const remarks = faultOf(now.title)
    news.put(id, { ...now, remarks, state: remarks ? refused : accepted })
  })
}

export function newsRoutes({ get, post }: Endpoints) {
  get(news_list, (asked) =>
    asked.page(listed(asked)).map((article) => ({ ...newsRow(asked, article), details: undefined })),
  )
  get(news_info, (asked) => {
    const article = asked.world.news.get(asked.number('id'))
    if (article.state !== accepted) ownArticle(asked)
    return newsRow(asked, article)
  })
  get(news_calendar, calendarDays)
  post(news_save, (asked) => {
    save(asked)
    return null
  })
  post(news_delete, (asked) => {
    const { news } = asked.world
    if (!news.find(asked.number('id'))) return null
    const { id, state, type } = ownArticle(asked)
    if (state === accepted && type !== NewsKind.wanted) throw new Refusal('已发布的文章不能删除')
    news.remove(id)
    return null
  })

  get(news_count, (asked) => {
    const own = ofKind(asked, ownArticles(asked))
    const count = (wanted: number) => own.filter(({ state }) => state === wanted).length
    return { checkingNo: count(waiting), checkSuccessNo: count(accepted), checkFailNo: count(refused) }
  })
  get(news_composite_count, (asked) => {
    const own = ownArticles(asked)
    const count = (isCounted: (type: number) => boolean) => own.filter(({ type }) => isCounted(type)).length
    return {
      calendarNO: count((type) => type === NewsKind.calendar),
      contributionNO: count((type) => type > NewsKind.calendar && type <= NewsKind.musicNews),
      buyNo: count((type) => type === NewsKind.wanted),
    }
  })
}
