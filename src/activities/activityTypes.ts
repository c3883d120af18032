/** Differences between the activity types. */
import type { Link, Query } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import type { ActivityProduct } from '@/types/activities'
import type { Id } from '@/types/account'
import { ActivityType } from '@/types/cart'
import { ShareInfoType } from '@/types/payment'
import type { ProgramCodeRoute } from '@/utils/programCodes'
import { previewPictureUrl } from '@/utils/pictures'

/** Reasons why the user can't buy. */
export type PurchaseObstacle = 'notNewCustomer' | 'notStarted' | 'soldOut' | 'ended'

export interface ActivityTypeInfo {
  /** Activity type that the app sends to the server when it records a share or a visit. */
  shareType: ShareInfoType
  pageRoute: ProgramCodeRoute
  /** Toasts after setting and cancelling a reminder. */
  reminderMessages: [set: string, cancelled: string]
  /**
   * Checked in this order before buying at once (`buy`) or adding to the cart (`cart`). The server checks again. Empty
   * for teams and bargains, because the SKU chooser on their pages sells at the regular price.
   */
  obstacles: Record<'buy' | 'cart', PurchaseObstacle[]>
  /** Users can start teams or bargains in the activity. The activity's response lists the open ones. */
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
    obstacles: { buy: ['notStarted', 'ended'], cart: ['notStarted', 'ended'] },
  },
  [ActivityType.flashSale]: {
    shareType: ShareInfoType.flashSale,
    pageRoute: 'activity/seckillDetails/seckillDetails',
    reminderMessages: reservationMessages,
    obstacles: { buy: ['notStarted', 'soldOut', 'ended'], cart: ['notStarted', 'soldOut', 'ended'] },
  },
  [ActivityType.team]: {
    shareType: ShareInfoType.team,
    pageRoute: 'activity/group/detail/detail',
    reminderMessages: subscriptionMessages,
    obstacles: { buy: [], cart: [] },
    hasActivityRecords: true,
    timelineInvitation: '邀请您参加拼团：',
  },
  [ActivityType.newCustomer]: {
    shareType: ShareInfoType.newCustomer,
    pageRoute: 'activity/newbornDetails/newbornDetails',
    reminderMessages: reservationMessages,
    obstacles: { buy: ['notNewCustomer', 'notStarted', 'ended'], cart: ['notNewCustomer', 'ended'] },
  },
  [ActivityType.bargain]: {
    shareType: ShareInfoType.bargain,
    pageRoute: 'activity/bargain/detail/detail',
    reminderMessages: subscriptionMessages,
    obstacles: { buy: [], cart: [] },
    hasActivityRecords: true,
    timelineInvitation: '邀请您参与砍价：',
  },
}

/**
 * Returns the id of the store whose activities a list shows: the store in the link that opened the list, or the user's
 * current store.
 */
export const linkedOrCurrentStoreId = (linkedStoreId?: Id) => linkedStoreId ?? (getStorage('MERCHANT') || undefined)?.id

/** Returns the link to an activity's page, with preview data from the list row. */
export const activityLink = (
  type: ActivityType,
  { id, productId, productName, money, pic }: ActivityProduct,
  storeQuery: Query = {},
): Link => ({
  to: activityTypes[type].pageRoute,
  query: { acid: id, id: productId, ...storeQuery },
  preview: { title: productName, price: money, picture: previewPictureUrl(pic, 'w210') },
})
