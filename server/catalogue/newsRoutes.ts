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
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { timeText } from '../time'
import { rejectionReason, REVIEW_SECONDS } from './contributions'
import type { Article, ArticleFields } from './articles'
import { calendarDays, filterArticles, toArticleResponse, filterByType } from './news'

const { waiting, accepted, refused } = ContentReviewState

function ownArticles(request: ApiRequest<never>) {
  const { id } = request.requireUser()
  return request.world.news.all().filter(({ uid }) => uid === id)
}

function getOwnArticle(request: ApiRequest<{ id?: unknown }>): Article {
  const article = request.world.news.get(request.number('id'))
  if (article.uid !== request.requireUser().id) throw new ApiError('只能修改自己发布的内容')
  return article
}

/** Wanted posts are published immediately, all other kinds after a review. */
function saveArticle(request: ApiRequest<NewsDraft>) {
  const { news, scheduler } = request.world
  const { id: uid, nickName } = request.requireUser()
  const existing = request.number('id') ? getOwnArticle(request) : undefined
  const optionalText = (name: keyof NewsDraft) => request.text(name) || undefined
  const type = request.number('type')
  const article: ArticleFields = {
    uid,
    user: { id: uid, nickName },
    createDate: existing?.createDate ?? timeText(new Date()),
    browseCount: existing?.browseCount ?? 0,
    type,
    state: type === NewsKind.wanted ? accepted : waiting,
    title: request.text('title'),
    pic: request.text('pic'),
    isAnonymous: request.flag('isAnonymous'),
    details: optionalText('details'),
    releaseTime: optionalText('releaseTime'),
    languages: optionalText('languages'),
    musicType: optionalText('musicType'),
    productCategory: optionalText('productCategory'),
    idealPrice: optionalText('idealPrice'),
    params: optionalText('params'),
    purchaseType: request.number('purchaseType') || undefined,
    recordLibraryId: request.number('recordLibraryId') || undefined,
    rankId: request.json<{ rankId?: number }>('params')?.rankId,
  }
  const { id } = existing ? news.put(existing.id, article) : news.add(article)
  scheduler.later(REVIEW_SECONDS, () => {
    const currentArticle = news.find(id)
    if (currentArticle?.state !== waiting) return
    const remarks = rejectionReason(currentArticle.title)
    news.put(id, { ...currentArticle, remarks, state: remarks ? refused : accepted })
  })
}

export function newsRoutes({ get, post }: Endpoints) {
  get(news_list, (request) =>
    request
      .paginate(filterArticles(request))
      .map((article) => ({ ...toArticleResponse(request, article), details: undefined })),
  )
  get(news_info, (request) => {
    const article = request.world.news.get(request.number('id'))
    // Only their authors can open unpublished articles.
    const visibleArticle = article.state === accepted ? article : getOwnArticle(request)
    return toArticleResponse(request, visibleArticle)
  })
  get(news_calendar, calendarDays)
  post(news_save, (request) => {
    saveArticle(request)
    return null
  })
  post(news_delete, (request) => {
    const { news } = request.world
    // Succeeds if the article is already deleted, so that requests can be retried.
    if (!news.find(request.number('id'))) return null
    const { id, state, type } = getOwnArticle(request)
    if (state === accepted && type !== NewsKind.wanted) throw new ApiError('已发布的文章不能删除')
    news.remove(id)
    return null
  })

  get(news_count, (request) => {
    const articles = filterByType(request, ownArticles(request))
    const count = (countedState: number) => articles.filter(({ state }) => state === countedState).length
    return { checkingNo: count(waiting), checkSuccessNo: count(accepted), checkFailNo: count(refused) }
  })
  get(news_composite_count, (request) => {
    const articles = ownArticles(request)
    const count = (isCounted: (type: number) => boolean) => articles.filter(({ type }) => isCounted(type)).length
    // Contributions are music news and articles in the categories of `deep_exploration`, whose types lie between
    // `calendar` and `musicNews`.
    return {
      calendarNO: count((type) => type === NewsKind.calendar),
      contributionNO: count((type) => type > NewsKind.calendar && type <= NewsKind.musicNews),
      buyNo: count((type) => type === NewsKind.wanted),
    }
  })
}
