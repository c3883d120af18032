import { ContentReviewState } from '../../src/types/contributions'
import { type CalendarDay, type GoodsCategory, type News, NewsKind } from '../../src/types/news'
import { fromJson } from '../../src/utils/json'
import type { ApiRequest } from '../endpoints'
import { categories } from '../shop/categories'
import { dateText } from '../time'
import type { Article } from './articles'
import { dictionaries } from './dictionaries'

const { accepted } = ContentReviewState
/** Mark kind (`behavior/type`) of read articles. */
const READ_ARTICLE = '4/21'
const CALENDAR_MONTHS = 6
const DAY_MS = 86_400_000

const typeNames: Record<number, string | undefined> = {
  [NewsKind.calendar]: '日历信息',
  [NewsKind.musicNews]: '音乐资讯',
  [NewsKind.rankingSummary]: '排行榜总结',
  [NewsKind.wanted]: '求购信息',
  ...Object.fromEntries(dictionaries.deep_exploration.map(({ dictValue, dictName }) => [dictValue, dictName])),
}

const isAuthorHidden = ({ user }: ApiRequest, { isAnonymous, uid }: Article) => isAnonymous === 1 && uid !== user?.id

function authorOf(request: ApiRequest, article: Article): Pick<News, 'uid' | 'user' | 'authenticationMsg'> {
  if (isAuthorHidden(request, article)) return { uid: undefined, user: { nickName: '匿名' } }
  const { uid, user } = article
  return { uid, user, authenticationMsg: request.world.accounts.byId(Number(uid))?.authenticationMsg }
}

export function toArticleResponse(request: ApiRequest, { recordLibraryId, ...article }: Article): News {
  const { catalogue, marks } = request.world
  return {
    ...article,
    ...authorOf(request, article),
    typeName: typeNames[article.type],
    browseCount: article.browseCount + marks.count(READ_ARTICLE, article.id),
    recordLibrary: catalogue.records.get(recordLibraryId ?? 0),
  }
}

/**
 * Filters articles by `type` (or several `types`, joined by ",") and wanted posts by `purchaseType`. Sorts them newest
 * first.
 */
export function filterByType(
  request: ApiRequest<{ type?: unknown; types?: unknown; purchaseType?: unknown }>,
  articles: Article[],
): Article[] {
  const types = (request.text('types') || request.text('type')).split(',').filter(Boolean)
  const requestedPurchaseType = request.text('purchaseType')
  return articles
    .filter(({ type }) => types.length === 0 || types.includes(String(type)))
    .filter(({ purchaseType }) => !requestedPurchaseType || requestedPurchaseType === String(purchaseType))
    .sort((a, b) => b.createDate.localeCompare(a.createDate))
}

const idInJson = (json?: string) => fromJson<{ id: number }>(json)?.id
/** Ids of a wanted post's goods category and of its parent category. */
function goodsCategoryIds({ productCategory }: Article): unknown[] {
  const id = fromJson<GoodsCategory>(productCategory)?.categoryId
  return [id, categories.find((it) => it.id === Number(id))?.pid]
}

/** Articles that match the list's filters. Unpublished articles are visible only to their author. */
export function filterArticles(request: ApiRequest): Article[] {
  /** Returns whether the parameter is absent or equals one of the values. */
  const matchesParameter = (name: string, ...values: unknown[]) =>
    !request.text(name) || values.map(String).includes(request.text(name))
  const earliestRelease = request.text('releaseStartTime')
  const latestRelease = request.text('releaseEndTime')
  const visibleArticles = request.world.news
    .all()
    .filter(({ state, uid }) => state === accepted || uid === request.user?.id)
  return filterByType(request, visibleArticles).filter(
    (article) =>
      matchesParameter('state', article.state) &&
      matchesParameter('uid', isAuthorHidden(request, article) ? undefined : article.uid) &&
      matchesParameter('rankId', article.rankId) &&
      matchesParameter('musicTypeId', idInJson(article.musicType)) &&
      matchesParameter('languagesId', idInJson(article.languages)) &&
      matchesParameter('productCategoryId', ...goodsCategoryIds(article)) &&
      // Articles without a release time are left out: '' sorts before all dates and '9' after them.
      (!earliestRelease || (article.releaseTime ?? '') >= earliestRelease) &&
      (!latestRelease || (article.releaseTime ?? '9') <= latestRelease),
  )
}

/** Number of releases in the release calendar for each day of this month and the next five. */
export function calendarDays({ world }: ApiRequest): CalendarDay[] {
  const announcements = world.news.all().filter(({ type, state }) => type === NewsKind.calendar && state === accepted)
  const now = new Date()
  const [year, month] = [now.getFullYear(), now.getMonth()]
  const dayCount = Math.round((+new Date(year, month + CALENDAR_MONTHS, 1) - +new Date(year, month, 1)) / DAY_MS)
  return Array.from({ length: dayCount }, (_, index) => {
    const dataTime = dateText(new Date(year, month, 1 + index))
    const count = announcements.filter(({ releaseTime }) => releaseTime?.startsWith(dataTime)).length
    return { dataTime, count, isDay: dataTime === dateText(now) }
  })
}
