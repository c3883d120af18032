/** In what the kinds of activities differ, for all their pages. */
import type { Link, Query } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import type { ActivityProduct } from '@/types/activities'
import type { Id } from '@/types/account'
import { ActivityType } from '@/types/cart'
import { ShareInfoType } from '@/types/payment'
import type { CodeRoute } from '@/utils/programCodes'
import { loadedPicture } from '@/utils/pictures'

/** What can stand against a purchase. */
export type Guard = 'user' | 'start' | 'soldOut' | 'end'

export interface Kind {
  /** What its shares and visits are recorded as. */
  share: ShareInfoType
  detail: CodeRoute
  /** What the user reads who has set a reminder, or taken it back. */
  reminded: [set: string, cancelled: string]
  /** What is asked before a purchase, in this order; the server asks everything again. */
  buy: Guard[]
  cart: Guard[]
  /** Teams and bargains are records of their own, which come with the activity. */
  hasRecords?: boolean
  /** On the timeline its card begins with the sharer's name and this. */
  invitation?: string
}

const appointed: Kind['reminded'] = ['预约成功', '取消预约成功']
const subscribed: Kind['reminded'] = ['订阅提醒成功', '取消提醒成功']

export const kinds: Record<ActivityType, Kind> = {
  [ActivityType.communityGroup]: {
    share: ShareInfoType.communityGroup,
    detail: 'product/groupDetail/groupDetail',
    reminded: subscribed,
    buy: ['start', 'end'],
    cart: ['start', 'end'],
  },
  [ActivityType.flashSale]: {
    share: ShareInfoType.flashSale,
    detail: 'activity/seckillDetails/seckillDetails',
    reminded: appointed,
    buy: ['start', 'soldOut', 'end'],
    cart: ['start', 'soldOut', 'end'],
  },
  [ActivityType.team]: {
    share: ShareInfoType.team,
    detail: 'activity/group/detail/detail',
    reminded: subscribed,
    buy: [],
    cart: [],
    hasRecords: true,
    invitation: '邀请您参加拼团：',
  },
  [ActivityType.newCustomer]: {
    share: ShareInfoType.newCustomer,
    detail: 'activity/newbornDetails/newbornDetails',
    reminded: appointed,
    buy: ['user', 'start', 'end'],
    cart: ['user', 'end'],
  },
  [ActivityType.bargain]: {
    share: ShareInfoType.bargain,
    detail: 'activity/bargain/detail/detail',
    reminded: subscribed,
    buy: [],
    cart: [],
    hasRecords: true,
    invitation: '邀请您参与砍价：',
  },
}

/** The store whose activities a list shows: that of its link, or else the current one. */
export const listedStore = (linked?: Id) => linked ?? (getStorage('MERCHANT') || undefined)?.id

/** What a `<PageLink>` needs to open the page of a row, which shows at once what the row has shown; `store` is named there. */
export const linkOf = (
  type: ActivityType,
  { id, productId, productName, money, pic }: ActivityProduct,
  store: Query = {},
): Link => ({
  to: kinds[type].detail,
  query: { acid: id, id: productId, ...store },
  glimpse: { title: productName, price: money, picture: loadedPicture(pic, 'w210') },
})
