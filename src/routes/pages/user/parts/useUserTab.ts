import { computed, reactive, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import type { UserInfo } from '@/types/account'
import {
  api_moments_newCount,
  fabulous_countComment,
  member_levels,
  member_status,
  seller_earnings,
  user_centre,
  wallet_summary,
} from '@/types/endpoints'
import { offerNoticeTypes } from '@/types/offers'
import { AuditNoticeType } from '@/types/userCentre'
import { countUnreadNotices, editNoticeTypes, waitForMarkAsRead } from '@/users/notices'
import { fetchConfig, config, isWalletOpen } from '@/utils/config'

/** Types of the notices that are counted for "商品议价", "我的代购" and "我卖出的". */
const noticeTypes = {
  offers: Object.values(offerNoticeTypes).flat(),
  /** For purchase requests that are sent, answered or refused, to be paid, and completed. */
  purchases: [21, 22, 23, 24],
  sales: Object.values(AuditNoticeType),
}

/** Counts the unread comments, catalogue edits and messages. If a later request fails, returns the count so far. */
async function countUnread(): Promise<Outcome<number>> {
  await waitForMarkAsRead()
  const comments = await call('GET', fabulous_countComment)
  if (!comments.ok) return comments
  const edits = await countUnreadNotices(editNoticeTypes)
  if (!edits.ok) return comments
  const messages = await call('GET', api_moments_newCount)
  const { isNews: newsCount = 0, isProduct: productCount = 0 } = (messages.ok && messages.data) || {}
  return { ok: true, data: Number(comments.data ?? 0) + Number(edits.data) + Number(newsCount) + Number(productCount) }
}

/** Data of the tab for one user, or for signed-out visitors. */
const createTabData = (user?: UserInfo) => ({
  user,
  centre: useResource(() => call('GET', user_centre)),
  status: useResource(() => call('GET', member_status), {}),
  levels: useResource(() => call('GET', member_levels), []),
  earnings: useResource(() => call('GET', seller_earnings)),
  wallet: useResource(() => call('POST', wallet_summary)),
  unreadCount: useResource(countUnread),
  unreadOffers: useResource(() => countUnreadNotices(noticeTypes.offers)),
  unreadPurchases: useResource(() => countUnreadNotices(noticeTypes.purchases)),
  unreadSales: useResource(() => countUnreadNotices(noticeTypes.sales)),
})
export type UserTabData = ReturnType<typeof createTabData>

const storedUser = () => getStorage('userInfo') || undefined

export function useUserTab() {
  const configuration = useResource(fetchConfig)
  /** Whether the operator shows the member levels. Also true while this is unknown, to reserve the space for them. */
  const hasLevels = computed(
    () => (configuration.loadState === 'loading' && !getStorage('configRes')) || !!config().ordinary_member_icon,
  )
  const tabData = shallowRef(createTabData(storedUser()))

  async function load() {
    const user = storedUser()
    // A different user gets new state, so that late responses can't show data of the previous user.
    if (user?.id !== tabData.value.user?.id) tabData.value = createTabData(user)
    const configLoaded = configuration.load()
    if (!user) return
    const loadedTabData = tabData.value
    const { centre, status, levels, earnings, wallet, unreadCount, unreadOffers, unreadPurchases, unreadSales } =
      loadedTabData
    void unreadCount.load()
    // If the session has ended, the other requests would open the sign-in page.
    if (!(await centre.load()) || loadedTabData !== tabData.value) return
    for (const resource of [status, levels, unreadOffers, unreadPurchases, unreadSales]) void resource.load()
    if (centre.data?.isSupplier) void earnings.load()
    await configLoaded
    if (isWalletOpen()) void wallet.load()
  }

  return reactive({ hasLevels, tabData, load })
}
