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
import { SaleNoticeType } from '@/types/userCentre'
import { countUnreadNotices, editNoticeTypes, waitForMarkAsRead } from '@/users/notices'
import { fetchConfig, config, isWalletOpen } from '@/utils/config'

/** Notice types counted for each entry of the tab. */
const noticeTypes = {
  offers: Object.values(offerNoticeTypes).flat(),
  purchases: [21, 22, 23, 24],
  sales: Object.values(SaleNoticeType),
}

/** Counts the unread comments, catalogue edits and messages. If a later request fails, returns the count so far. */
async function countUnread(): Promise<Outcome<number>> {
  await waitForMarkAsRead()
  const comments = await call('GET', fabulous_countComment)
  if (!comments.ok) return comments
  const edits = await countUnreadNotices(editNoticeTypes)
  if (!edits.ok) return comments
  const messages = await call('GET', api_moments_newCount)
  const { isNews = 0, isProduct = 0 } = (messages.ok && messages.data) || {}
  return { ok: true, data: Number(comments.data) + Number(edits.data) + Number(isNews) + Number(isProduct) }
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

export function useMine() {
  const configuration = useResource(fetchConfig)
  /** Whether the operator shows the member levels. Also true while this is unknown, to reserve the space for them. */
  const hasLevels = computed(
    () => (configuration.loadState === 'loading' && !getStorage('configRes')) || !!config().ordinary_member_icon,
  )
  const tabData = shallowRef(createTabData(storedUser()))

  /** Runs whenever the tab becomes active. */
  async function load() {
    const user = storedUser()
    // A different user gets new state, so that late responses can't show data of the previous user.
    if (user?.id !== tabData.value.user?.id) tabData.value = createTabData(user)
    const configLoading = configuration.load()
    if (!user) return
    const current = tabData.value
    const { centre, status, levels, earnings, wallet, unreadCount, unreadOffers, unreadPurchases, unreadSales } =
      current
    void unreadCount.load()
    // If the session has ended, the other requests would open the sign-in page.
    if (!(await centre.load()) || current !== tabData.value) return
    for (const answer of [status, levels, unreadOffers, unreadPurchases, unreadSales]) void answer.load()
    if (centre.data?.isSupplier) void earnings.load()
    await configLoading
    if (isWalletOpen()) void wallet.load()
  }

  return reactive({ hasLevels, tabData, load })
}
