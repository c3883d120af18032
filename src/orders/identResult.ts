import { ref } from 'vue'
import { openPage } from '@/kit/pages'
import type { AppraisalResultHolder } from '@/types/order'

/**
 * `toIdent` opens the page that shows an appraisal result. It reads `identResult` from the page below: the calling page
 * must expose it.
 */
export function useIdentResult(isSellerView?: true) {
  const identResult = ref<AppraisalResultHolder['identResult']>()

  function toIdent(result: AppraisalResultHolder['identResult']) {
    identResult.value = result
    openPage('supplier/identResult/index', { isSupplier: isSellerView })
  }
  return { identResult, toIdent }
}
