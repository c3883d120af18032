import { reactive, ref, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { waitForToastToClose } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage } from '@/kit/pages'
import { useSeller } from '@/selling/useSeller'
import type { Id } from '@/types/account'
import { api_merchant_settled_info, pay_split_apply_info } from '@/types/endpoints'
import { SettleStatus, type SettleInfo } from '@/types/onboarding'
import type { ListingKindConfig } from './listingKinds'

const { waiting, passed, refused } = SettleStatus
const PAYOUT_ACCOUNT_OPENED = 1

/** Returns the dialog about the seller's application to the payment partner, or undefined once it is approved. */
function getApplicationDialog(application: SettleInfo | undefined, noApplicationText: string) {
  if (!application) return { content: noApplicationText, confirmText: '去完善' }
  const confirmText = '去查看'
  const { settleStatus: status } = application
  if (status === waiting)
    return { content: '您的账户商家信息正在审核中，寄卖商品获得的收益还无法结算给您', confirmText }
  if (status === refused) return { content: '您的账户商家信息审核失败，寄卖商品获得的收益无法结算给您', confirmText }
  return undefined
}

/**
 * Checks whether the seller can be paid, each time the page becomes active, and prompts for the next missing step. There
 * is no prompt while an approved seller waits for the payout account to be opened. Only the registration as a seller is
 * required for creating listings.
 */
export function useSellerSetup({ formRoute, noApplicationText, keepsPromptsOpen }: ListingKindConfig) {
  const { isActive } = usePage()
  const { seller, isPromptOpen, requireSeller } = useSeller()
  const splitApplication = useResource(() => call('GET', pay_split_apply_info, { supplierId: seller.data?.id ?? '' }))
  const isCompletionPromptOpen = ref(false)
  let isDialogOpen = false
  let checkCount = 0

  async function showApplicationDialog(application: SettleInfo | undefined, supplierId: Id) {
    const dialog = getApplicationDialog(application, noApplicationText)
    if (!dialog || isDialogOpen) return
    isDialogOpen = true
    if ((await showConfirm(dialog)) && isActive.value) openPage('supplier/settleForm/index', { supplierId })
    isDialogOpen = false
  }

  async function checkNextStep() {
    const checkNumber = ++checkCount
    const isOutdated = () => checkNumber !== checkCount || !isActive.value
    await seller.load()
    const supplierId = seller.data?.id
    // After a failed request, `seller.data` may be outdated.
    if (isOutdated() || !supplierId || seller.failureReason) return
    const response = await call('GET', api_merchant_settled_info, { supplierId })
    await waitForToastToClose()
    if (isOutdated() || !response.ok) return
    if (response.data?.settleStatus !== passed) return showApplicationDialog(response.data, supplierId)
    if (response.data?.accountStatus !== PAYOUT_ACCOUNT_OPENED) {
      if (!keepsPromptsOpen) isCompletionPromptOpen.value = false
      return
    }
    await splitApplication.load()
    // `none` is not an error: the seller hasn't applied for split payments yet.
    if (isOutdated() || (splitApplication.failureReason && splitApplication.failureReason !== 'none')) return
    if (splitApplication.data?.state !== passed) isCompletionPromptOpen.value = true
  }
  onShow(() => void checkNextStep())
  // Only one of the two prompts is shown at a time.
  watch(isPromptOpen, (isOpen) => isOpen && (isCompletionPromptOpen.value = false))

  const createListing = oneAtATime(async () => {
    if ((await requireSeller()) && isActive.value) openPage(formRoute)
  })
  return reactive({
    seller,
    splitApplication,
    isSellerPromptOpen: isPromptOpen,
    isCompletionPromptOpen,
    createListing,
  })
}
export type SellerSetup = ReturnType<typeof useSellerSetup>
