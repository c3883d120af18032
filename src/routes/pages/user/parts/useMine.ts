import { computed, reactive, shallowRef } from 'vue'
import { useAnswer } from '@/kit/answer'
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
import { offerNotices } from '@/types/offers'
import { AuditNoticeType } from '@/types/userCentre'
import { countNotices, editKinds, marked } from '@/users/notices'
import { askConfig, config, isWalletOpen } from '@/utils/config'

/** The kinds of notices, by the pages that list them. */
const noticeTypes = {
  offers: Object.values(offerNotices).flat(),
  purchases: [21, 22, 23, 24],
  sales: Object.values(AuditNoticeType),
}

/** Everything unseen in the message centre: comments, edits of the catalogue, messages. It counts as far as answers come. */
async function countNews(): Promise<Outcome<number>> {
  await marked()
  const comments = await call('GET', fabulous_countComment)
  if (!comments.ok) return comments
  const edits = await countNotices(editKinds)
  if (!edits.ok) return comments
  const messages = await call('GET', api_moments_newCount)
  const { isNews = 0, isProduct = 0 } = (messages.ok && messages.data) || {}
  return { ok: true, data: Number(comments.data) + Number(edits.data) + Number(isNews) + Number(isProduct) }
}

/** What the tab shows of one user, or of nobody. */
const figuresOf = (user?: UserInfo) => ({
  user,
  centre: useAnswer(() => call('GET', user_centre)),
  status: useAnswer(() => call('GET', member_status), {}),
  levels: useAnswer(() => call('GET', member_levels), []),
  earnings: useAnswer(() => call('GET', seller_earnings)),
  wallet: useAnswer(() => call('POST', wallet_summary)),
  news: useAnswer(countNews),
  offers: useAnswer(() => countNotices(noticeTypes.offers)),
  purchases: useAnswer(() => countNotices(noticeTypes.purchases)),
  sales: useAnswer(() => countNotices(noticeTypes.sales)),
})
export type Figures = ReturnType<typeof figuresOf>

const storedUser = () => getStorage('userInfo') || undefined

export function useMine() {
  const configuration = useAnswer(askConfig)
  /** The card keeps room for the levels until the configuration says whether they show. */
  const hasLevels = computed(
    () => (configuration.waiting === 'loading' && !getStorage('configRes')) || !!config().ordinary_member_icon,
  )
  const figures = shallowRef(figuresOf(storedUser()))

  /** Each time the tab shows. */
  async function show() {
    const user = storedUser()
    // Another user gets figures of their own, so that even late answers never show anything of the one before.
    if (user?.id !== figures.value.user?.id) figures.value = figuresOf(user)
    const configured = configuration.load()
    if (!user) return
    const shown = figures.value
    const { centre, status, levels, earnings, wallet, news, offers, purchases, sales } = shown
    void news.load()
    // Asked for after a sign-out, the rest would bring up the sign-in page.
    if (!(await centre.load()) || shown !== figures.value) return
    for (const answer of [status, levels, offers, purchases, sales]) void answer.load()
    if (centre.data?.isSupplier) void earnings.load()
    await configured
    if (isWalletOpen()) void wallet.load()
  }

  return reactive({ hasLevels, figures, show })
}
