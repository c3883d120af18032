import { browse_save, content_detail, content_list, special_detail, special_list } from '../../src/types/endpoints'
import type { SpecialTopic } from '../../src/types/shop'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { productRow } from '../shop/productRows'
import { contentArticles, type StoredArticle } from './articles'
import { specials } from './specials'

/** `type` of a visit to an article. */
const ARTICLE = 2
const READ_ARTICLE = 'read article'

const articleRow = ({ world: { marks } }: Asked, article: StoredArticle) => ({
  ...article,
  code: undefined,
  browse: article.browse + marks.count(READ_ARTICLE, article.id as number),
})

function specialRow({ id, title, bannerGroupId }: (typeof specials)[number]): SpecialTopic {
  return { id, title, pic: `/pictures/banner/${bannerGroupId}-0.svg` }
}

export function articleRoutes({ get, post }: Endpoints) {
  get(content_list, (asked) => {
    const found = contentArticles.filter(({ code }) => code && code === asked.text('code'))
    return asked.page(found).map((article) => ({ ...articleRow(asked, article), text: undefined }))
  })
  get(content_detail, (asked) => {
    const article = contentArticles.find(({ id }) => id === asked.number('id'))
    return article ? articleRow(asked, article) : null
  })
  get(special_list, (asked) => asked.page(specials).map(specialRow))
  get(special_detail, (asked) => {
    const special = specials.find(({ id }) => id === asked.number('id'))
    if (!special) throw new Refusal('该专题不存在')
    const { holds, count, ...looks } = special
    const products = asked.world.products.all().filter(holds).slice(0, count)
    return { ...looks, ...specialRow(special), products: products.map((goods) => productRow(asked, goods)) }
  })
  // Visits without a signed-in user are accepted but not counted.
  post(browse_save, (asked) => {
    const { user, world } = asked
    if (user && asked.number('type') === ARTICLE) world.marks.add(READ_ARTICLE, asked.number('bindId'), user.id)
    return null
  })
}
