import { call } from '@/kit/http'
import { pathTo, usePage, type Query } from '@/kit/pages'
import { onShare } from '@/kit/share'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { browse_save, share_record } from '@/types/endpoints'
import { ShareChannel, type ShareInfoType } from '@/types/payment'
import { sharedStoreQuery, sharerQuery, type SharePath } from '@/utils/share'

/** Identifies the product or activity on a page when a share or visit is reported to the server. */
export interface ShareSubject {
  type: ShareInfoType
  /**
   * Product ID. When an activity, bargain or team is shared, two IDs joined by "_", e.g. those of the activity product
   * and the product.
   */
  bindId: Id
  /** Query parameters that reopen the page. */
  pageQuery: Query
}
export interface SharedGoods extends ShareSubject {
  title: string
  picture?: string
  omitsStore?: boolean
  /** Omits the parameter that marks the link as shared. */
  omitsShareFlag?: boolean
}

/** Query parameters that mark a link as shared. */
const shareFlags = { [ShareChannel.chat]: 'isShare', [ShareChannel.timeline]: 'isShareTimeline' } as const

/** Enables sharing on a shop page and reports each share to the server. */
export function onShopShare(getSharedGoods: (channel: ShareChannel) => SharedGoods) {
  const { route } = usePage().page
  onShare((channel) => {
    const { type, bindId, pageQuery, omitsStore, omitsShareFlag, ...card } = getSharedGoods(channel)
    const store = sharedStoreQuery()
    const query = {
      ...pageQuery,
      ...(!omitsShareFlag && { [shareFlags[channel]]: true }),
      ...sharerQuery(),
      ...(!omitsStore && store),
    }
    const page = pathTo(route, query)
    void call('POST', share_record, {
      type: channel,
      uid: signedInUserId(),
      page,
      ...store,
      shareInfoType: type,
      bindId,
    })
    return { ...card, query }
  })
}

function channelOfLink({ isShare, isShareTimeline }: SharePath): ShareChannel | undefined {
  if (isShareTimeline) return ShareChannel.timeline
  return isShare ? ShareChannel.chat : undefined
}

/** Reports a visit of the page to the server and, if a shared link has led there, who shared it. */
export function recordVisit(route: string, { type, bindId, pageQuery }: ShareSubject, link: SharePath) {
  const { userId, merchantId, shopId } = link
  const channel = channelOfLink(link)
  const page = pathTo(route, { ...pageQuery, ...(channel && { [shareFlags[channel]]: true, userId }) })
  void call('POST', browse_save, {
    bindId,
    type,
    page,
    ...(channel && { shareType: channel, uid: userId, merchantId, shopId }),
  })
}
