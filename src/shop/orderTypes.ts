/**
 * The kinds of orders: which activity makes which, and the name that goods and orders of a kind bear. The stand-in server
 * reads this file too, so its imports are relative.
 */
import { ActivityType, OrderType } from '../types/cart'

export const orderTypeOf: Record<ActivityType, OrderType> = {
  [ActivityType.communityGroup]: OrderType.communityGroup,
  [ActivityType.flashSale]: OrderType.flashSale,
  [ActivityType.team]: OrderType.team,
  [ActivityType.newCustomer]: OrderType.newCustomer,
  [ActivityType.bargain]: OrderType.bargain,
}

/** Kinds without a name need none: ordinary orders, and those that show their kind by their content. */
export const orderTypeNames: Partial<Record<number, string>> = {
  [OrderType.communityGroup]: '社区团购',
  [OrderType.flashSale]: '限时秒杀',
  [OrderType.team]: '拼团',
  [OrderType.timely]: '及时达',
  [OrderType.newCustomer]: '新人专区',
  [OrderType.bargain]: '砍价',
}

/** What lists of one kind of orders are called. */
export const orderListTitles: Record<string, string> = {
  [OrderType.communityGroup]: '团购订单',
  [OrderType.team]: '拼团订单',
  [OrderType.bargain]: '砍价订单',
}
