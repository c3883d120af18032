import { browse_save, content_detail, content_list, special_detail, special_list } from '../../src/types/endpoints'
import type { SpecialTopic } from '../../src/types/shop'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { productRow } from '../shop/productRows'
import { contentArticles, type StoredArticle } from './articles'
import { specials } from './specials'

/** `type` of a visit to an article. */
const ARTICLE = 2
const READ_ARTICLE = 'read article'

const articleRow = ({ world: { marks } }: ApiRequest, article: StoredArticle) => ({
  ...article,
  code: undefined,
  browse: article.browse + marks.count(READ_ARTICLE, article.id as number),
})

function specialRow({ id, title, bannerGroupId }: (typeof specials)[number]): SpecialTopic {
  return { id, title, pic: `/pictures/banner/${bannerGroupId}-0.svg` }
}

export function articleRoutes({ get, post }: Endpoints) {
  get(content_list, (request) => {
    const found = contentArticles.filter(({ code }) => code && code === request.text('code'))
    return request.page(found).map((article) => ({ ...articleRow(request, article), text: undefined }))
  })
  get(content_detail, (request) => {
    const article = contentArticles.find(({ id }) => id === request.number('id'))
    return article ? articleRow(request, article) : null
  })
  get(special_list, (request) => request.page(specials).map(specialRow))
  get(special_detail, (request) => {
    const special = specials.find(({ id }) => id === request.number('id'))
    if (!special) throw new ApiError('该专题不存在')
    const { holds, count, ...looks } = special
    const products = request.world.products.all().filter(holds).slice(0, count)
    return { ...looks, ...specialRow(special), products: products.map((goods) => productRow(request, goods)) }
  })
  // Visits without a signed-in user are accepted but not counted.
  post(browse_save, (request) => {
    const { user, world } = request
    if (user && request.number('type') === ARTICLE) world.marks.add(READ_ARTICLE, request.number('bindId'), user.id)
    return null
  })
}
