import { ContentReviewState } from '../../src/types/contributions'
import { type CalendarDay, type GoodsCategory, type News, NewsKind } from '../../src/types/news'
import { fromJson } from '../../src/utils/json'
import type { Asked } from '../answer'
import { categories } from '../shop/categories'
import { dateText } from '../time'
import type { Article } from './articles'
import { dictionaries } from './dictionaries'

const { accepted } = ContentReviewState
/** Mark kind (`behavior/type`) of read articles. */
const READ = '4/21'
const MONTHS = 6
const DAY = 86_400_000

const kindNames: Record<number, string | undefined> = {
  [NewsKind.calendar]: '日历信息',
  [NewsKind.musicNews]: '音乐资讯',
  [NewsKind.rankingSummary]: '排行榜总结',
  [NewsKind.wanted]: '求购信息',
  ...Object.fromEntries(dictionaries.deep_exploration.map(({ dictValue, dictName }) => [dictValue, dictName])),
}

/** Anonymous authors are visible only to themselves. */
const isHidden = ({ user }: Asked, { isAnonymous, uid }: Article) => isAnonymous === 1 && uid !== user?.id

function authorOf(asked: Asked, article: Article): Pick<News, 'uid' | 'user' | 'authenticationMsg'> {
  if (isHidden(asked, article)) return { uid: undefined, user: { nickName: '匿名' } }
  const { uid, user } = article
  return { uid, user, authenticationMsg: asked.world.accounts.byId(Number(uid))?.authenticationMsg }
}

export function newsRow(asked: Asked, { recordLibraryId, ...article }: Article): News {
  const { catalogue, marks } = asked.world
  return {
    ...article,
    ...authorOf(asked, article),
    typeName: kindNames[article.type],
    browseCount: article.browseCount + marks.count(READ, article.id),
    recordLibrary: catalogue.records.get(recordLibraryId ?? 0),
  }
}

/** Filters articles by type (`type`, or several in `types` joined by ",") and sorts them newest first. */
export function ofKind(
  asked: Asked<{ type?: unknown; types?: unknown; purchaseType?: unknown }>,
  articles: Article[],
): Article[] {
  const types = (asked.text('types') || asked.text('type')).split(',').filter(Boolean)
  const purchase = asked.text('purchaseType')
  return articles
    .filter(({ type }) => types.length === 0 || types.includes(String(type)))
    .filter(({ purchaseType }) => !purchase || purchase === String(purchaseType))
    .sort((a, b) => b.createDate.localeCompare(a.createDate))
}

const idIn = (json?: string) => fromJson<{ id: number }>(json)?.id
/** Ids of the category in a wanted post and of its parent category. */
function goodsCategories({ productCategory }: Article): unknown[] {
  const id = fromJson<GoodsCategory>(productCategory)?.categoryId
  return [id, categories.find((it) => it.id === Number(id))?.pid]
}

/** Articles that match the list's filters. Unpublished articles are visible only to their author. */
export function listed(asked: Asked): Article[] {
  const fits = (name: string, ...values: unknown[]) =>
    !asked.text(name) || values.map(String).includes(asked.text(name))
  const [from, until] = [asked.text('releaseStartTime'), asked.text('releaseEndTime')]
  const seen = asked.world.news.all().filter(({ state, uid }) => state === accepted || uid === asked.user?.id)
  return ofKind(asked, seen).filter(
    (article) =>
      fits('state', article.state) &&
      fits('uid', isHidden(asked, article) ? undefined : article.uid) &&
      fits('rankId', article.rankId) &&
      fits('musicTypeId', idIn(article.musicType)) &&
      fits('languagesId', idIn(article.languages)) &&
      fits('productCategoryId', ...goodsCategories(article)) &&
      (!from || (article.releaseTime ?? '') >= from) &&
      (!until || (article.releaseTime ?? '9') <= until),
  )
}

/** Number of announced releases for each day of this month and the next five. */
export function calendarDays({ world }: Asked): CalendarDay[] {
  const announced = world.news.all().filter(({ type, state }) => type === NewsKind.calendar && state === accepted)
  const now = new Date()
  const [year, month] = [now.getFullYear(), now.getMonth()]
  const length = Math.round((+new Date(year, month + MONTHS, 1) - +new Date(year, month, 1)) / DAY)
  return Array.from({ length }, (_, index) => {
    const dataTime = dateText(new Date(year, month, 1 + index))
    const count = announced.filter(({ releaseTime }) => releaseTime?.startsWith(dataTime)).length
    return { dataTime, count, isDay: dataTime === dateText(now) }
  })
}
