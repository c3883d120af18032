import type { Goods } from '@/shop/goodsLines'
import type { Product } from '@/types/shop'

/** Per post. */
export const MAX_LINKED_PRODUCTS = 3

export const toGoodsLine = ({ pic, title, salePrice }: Product): Goods => ({
  pic,
  title,
  specs: '',
  price: salePrice,
  quantity: 1,
})
