import type { Goods } from '@/shop/goodsLines'
import type { Product } from '@/types/shop'

/** How many goods a post may link. */
export const MOST_GOODS = 3

/** Goods that a post links, or may link. */
export const linkedGoods = ({ pic, title, salePrice }: Product): Goods => ({
  pic,
  title,
  specs: '',
  price: salePrice,
  quantity: 1,
})
