/** The stand-in server imports this file, so its own imports must be relative. */
import { ActivityType, OrderType } from '../types/cart'

export const orderTypeByActivity: Record<ActivityType, OrderType> = {
  [ActivityType.communityGroup]: OrderType.communityGroup,
  [ActivityType.flashSale]: OrderType.flashSale,
  [ActivityType.team]: OrderType.team,
  [ActivityType.newCustomer]: OrderType.newCustomer,
  [ActivityType.bargain]: OrderType.bargain,
}

/** Labels in lists. Ordinary orders have none, nor have types that are recognisable by their goods. */
export const orderTypeNames: Partial<Record<number, string>> = {
  [OrderType.communityGroup]: '社区团购',
  [OrderType.flashSale]: '限时秒杀',
  [OrderType.team]: '拼团',
  [OrderType.timely]: '及时达',
  [OrderType.newCustomer]: '新人专区',
  [OrderType.bargain]: '砍价',
}

/** Titles of the order lists that show a single type. */
export const orderListTitles: Record<string, string> = {
  [OrderType.communityGroup]: '团购订单',
  [OrderType.team]: '拼团订单',
  [OrderType.bargain]: '砍价订单',
}
