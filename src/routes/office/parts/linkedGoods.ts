import type { Goods } from '@/shop/goodsLines'
import type { Product } from '@/types/shop'

/** Maximum number of products linked by a post. */
export const MAX_GOODS = 3

export const toGoodsLine = ({ pic, title, salePrice }: Product): Goods => ({
  pic,
  title,
  specs: '',
  price: salePrice,
  quantity: 1,
})
