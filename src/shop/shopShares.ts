/** Products and activities that people share: the server hears of every share, and of every visit with the share behind it. */
import { call } from '@/kit/http'
import { pathTo, usePage, type Query } from '@/kit/pages'
import { onShare } from '@/kit/share'
import { viewerId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { browse_save, share_record } from '@/types/endpoints'
import { ShareChannel, type ShareInfoType } from '@/types/payment'
import { sharedStore, sharer, type SharePath } from '@/utils/share'

/** What a page is about, for the server's records. */
export interface Subject {
  type: ShareInfoType
  /** The product; an activity's page names the activity too: "acid_id". */
  bindId: Id
  /** The parameters with which the page opens again. */
  keys: Query
}
export interface SharedGoods extends Subject {
  title: string
  picture?: string
  /** Leaves the sharer's store out of the address. */
  withoutStore?: boolean
  /** Leaves out that it was shared. */
  withoutFlag?: boolean
}

const flags = { [ShareChannel.chat]: 'isShare', [ShareChannel.timeline]: 'isShareTimeline' } as const

/** Lets the user share a page of the shop. */
export function onShopShare(goods: (channel: ShareChannel) => SharedGoods) {
  const { route } = usePage().page
  onShare((channel) => {
    const { type, bindId, keys, withoutStore, withoutFlag, ...card } = goods(channel)
    const store = sharedStore()
    const query = { ...keys, ...(!withoutFlag && { [flags[channel]]: true }), ...sharer(), ...(!withoutStore && store) }
    const page = pathTo(route, query)
    void call('POST', share_record, { type: channel, uid: viewerId(), page, ...store, shareInfoType: type, bindId })
    return { ...card, query }
  })
}

/** Tells the server that the user has opened a page of the shop. */
export function recordVisit(
  route: string,
  { type, bindId, keys }: Subject,
  { isShare, isShareTimeline, userId, merchantId, shopId }: SharePath,
) {
  const channel = isShareTimeline ? ShareChannel.timeline : isShare ? ShareChannel.chat : undefined
  const page = pathTo(route, { ...keys, ...(channel && { [flags[channel]]: true, userId }) })
  void call('POST', browse_save, {
    bindId,
    type,
    page,
    ...(channel && { shareType: channel, uid: userId, merchantId, shopId }),
  })
}
