import { reactive, ref, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { ask } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { toastGone } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage } from '@/kit/pages'
import { useSeller } from '@/selling/useSeller'
import type { Id } from '@/types/account'
import { api_merchant_settled_info, pay_split_apply_info } from '@/types/endpoints'
import { SettleStatus, type SettleInfo } from '@/types/onboarding'
import type { ListingSource } from './listingKinds'

const { waiting, passed, refused } = SettleStatus

/** Returns the dialog about the seller's application to the payment partner, or undefined once it is approved. */
function adviceOn(papers: SettleInfo | undefined, noPapers: string) {
  if (!papers) return { content: noPapers, confirmText: '去完善' }
  const confirmText = '去查看'
  const { settleStatus: status } = papers
  if (status === waiting)
    return { content: '您的账户商家信息正在审核中，寄卖商品获得的收益还无法结算给您', confirmText }
  if (status === refused) return { content: '您的账户商家信息审核失败，寄卖商品获得的收益无法结算给您', confirmText }
  return undefined
}

/**
 * Checks whether a seller can be paid each time the list becomes the active page, and points out the next missing step.
 * This is only advice: sellers can create listings in the meantime.
 */
export function useReadiness({ form, noPapers, promptsStay }: ListingSource) {
  const { isFront } = usePage()
  const { seller, isPrompted, mustSell } = useSeller()
  const split = useAnswer(() => call('GET', pay_split_apply_info, { supplierId: seller.data?.id ?? '' }))
  /** Whether `<CompletionPrompt>` is open. */
  const isIncomplete = ref(false)
  let isAdvising = false
  let shows = 0

  async function advise(papers: SettleInfo | undefined, supplierId: Id) {
    const advice = adviceOn(papers, noPapers)
    if (!advice || isAdvising) return
    isAdvising = true
    if ((await ask(advice)) && isFront.value) openPage('supplier/settleForm/index', { supplierId })
    isAdvising = false
  }

  async function check() {
    const mine = ++shows
    const isOver = () => mine !== shows || !isFront.value
    await seller.load()
    const supplierId = seller.data?.id
    // After a failed request, `seller.data` may still hold an older record.
    if (isOver() || !supplierId || seller.missing) return
    const papers = await call('GET', api_merchant_settled_info, { supplierId })
    await toastGone()
    if (isOver() || !papers.ok) return
    if (papers.data?.settleStatus !== passed) return advise(papers.data, supplierId)
    if (papers.data?.accountStatus !== 1) {
      if (!promptsStay) isIncomplete.value = false
      return
    }
    await split.load()
    if (isOver() || (split.missing && split.missing !== 'none')) return
    if (split.data?.state !== passed) isIncomplete.value = true
  }
  onShow(() => void check())
  // Both sheets cover the list, so only one is shown at a time.
  watch(isPrompted, (is) => is && (isIncomplete.value = false))

  const offer = oneAtATime(async () => {
    if ((await mustSell()) && isFront.value) openPage(form)
  })
  return reactive({ seller, split, isPrompted, isIncomplete, offer })
}
export type Readiness = ReturnType<typeof useReadiness>
