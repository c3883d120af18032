import { browse_save, content_detail, content_list, special_detail, special_list } from '../../src/types/endpoints'
import type { SpecialTopic } from '../../src/types/shop'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { toProductResponse } from '../shop/productResponses'
import { contentArticles, type StoredArticle } from './articles'
import { specials, type StoredSpecial } from './specials'

/** Value of `type` in `browse_save` requests about articles. Other types are ignored. */
const ARTICLE_VISIT_TYPE = 2
const ARTICLE_READ_MARK = 'read article'

const toArticleResponse = ({ world: { marks } }: ApiRequest, article: StoredArticle) => ({
  ...article,
  // The code is for filtering lists and not part of the response.
  code: undefined,
  browse: article.browse + marks.count(ARTICLE_READ_MARK, article.id as number),
})

function toSpecialResponse({ id, title, bannerGroupId }: StoredSpecial): SpecialTopic {
  return { id, title, pic: `/pictures/banner/${bannerGroupId}-0.svg` }
}

export function articleRoutes({ get, post }: Endpoints) {
  get(content_list, (request) => {
    const articles = contentArticles.filter(({ code }) => code && code === request.text('code'))
    return request.paginate(articles).map((article) => ({ ...toArticleResponse(request, article), text: undefined }))
  })
  get(content_detail, (request) => {
    const article = contentArticles.find(({ id }) => id === request.number('id'))
    return article ? toArticleResponse(request, article) : null
  })
  get(special_list, (request) => request.paginate(specials).map(toSpecialResponse))
  get(special_detail, (request) => {
    const special = specials.find(({ id }) => id === request.number('id'))
    if (!special) throw new ApiError('该专题不存在')
    const { includesProduct, maxProducts, ...design } = special
    const products = request.world.products.all().filter(includesProduct).slice(0, maxProducts)
    return {
      ...design,
      ...toSpecialResponse(special),
      products: products.map((goods) => toProductResponse(request, goods)),
    }
  })
  // Visits without a signed-in user are accepted but not counted.
  post(browse_save, (request) => {
    const { user, world } = request
    if (user && request.number('type') === ARTICLE_VISIT_TYPE)
      world.marks.add(ARTICLE_READ_MARK, request.number('bindId'), user.id)
    return null
  })
}
