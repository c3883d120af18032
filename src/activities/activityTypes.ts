/** Differences between the activity types. */
import type { Link, Query } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import type { ActivityProduct } from '@/types/activities'
import type { Id } from '@/types/account'
import { ActivityType } from '@/types/cart'
import { ShareInfoType } from '@/types/payment'
import type { CodeRoute } from '@/utils/programCodes'
import { loadedPictureUrl } from '@/utils/pictures'

/** Reasons that can prevent a purchase. */
export type PurchaseObstacle = 'user' | 'start' | 'soldOut' | 'end'

export interface ActivityTypeInfo {
  /** Type in the share and visit records. */
  shareType: ShareInfoType
  pageRoute: CodeRoute
  /** Toasts after setting and cancelling a reminder. */
  reminderMessages: [set: string, cancelled: string]
  /** Checks before buying, in this order. The server repeats them. */
  buy: PurchaseObstacle[]
  /** Checks before adding to the cart, in this order. The server repeats them. */
  cart: PurchaseObstacle[]
  /** Users can start teams or bargains in the activity, and its response lists the open ones. */
  hasActivityRecords?: boolean
  /** Text after the sharer's name on timeline cards. */
  timelineInvitation?: string
}

const reservationMessages: ActivityTypeInfo['reminderMessages'] = ['预约成功', '取消预约成功']
const subscriptionMessages: ActivityTypeInfo['reminderMessages'] = ['订阅提醒成功', '取消提醒成功']

export const activityTypes: Record<ActivityType, ActivityTypeInfo> = {
  [ActivityType.communityGroup]: {
    shareType: ShareInfoType.communityGroup,
    pageRoute: 'product/groupDetail/groupDetail',
    reminderMessages: subscriptionMessages,
    buy: ['start', 'end'],
    cart: ['start', 'end'],
  },
  [ActivityType.flashSale]: {
    shareType: ShareInfoType.flashSale,
    pageRoute: 'activity/seckillDetails/seckillDetails',
    reminderMessages: reservationMessages,
    buy: ['start', 'soldOut', 'end'],
    cart: ['start', 'soldOut', 'end'],
  },
  [ActivityType.team]: {
    shareType: ShareInfoType.team,
    pageRoute: 'activity/group/detail/detail',
    reminderMessages: subscriptionMessages,
    buy: [],
    cart: [],
    hasActivityRecords: true,
    timelineInvitation: '邀请您参加拼团：',
  },
  [ActivityType.newCustomer]: {
    shareType: ShareInfoType.newCustomer,
    pageRoute: 'activity/newbornDetails/newbornDetails',
    reminderMessages: reservationMessages,
    buy: ['user', 'start', 'end'],
    cart: ['user', 'end'],
  },
  [ActivityType.bargain]: {
    shareType: ShareInfoType.bargain,
    pageRoute: 'activity/bargain/detail/detail',
    reminderMessages: subscriptionMessages,
    buy: [],
    cart: [],
    hasActivityRecords: true,
    timelineInvitation: '邀请您参与砍价：',
  },
}

/** Store whose activities a list shows: the one from the link, or the current one. */
export const listedStoreId = (linkedStoreId?: Id) => linkedStoreId ?? (getStorage('MERCHANT') || undefined)?.id

/** Link to an activity's page, with preview data from the list row. `store` is added to the query. */
export const activityLink = (
  type: ActivityType,
  { id, productId, productName, money, pic }: ActivityProduct,
  store: Query = {},
): Link => ({
  to: activityTypes[type].pageRoute,
  query: { acid: id, id: productId, ...store },
  preview: { title: productName, price: money, picture: loadedPictureUrl(pic, 'w210') },
})
