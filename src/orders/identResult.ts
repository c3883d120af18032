import { ref } from 'vue'
import { openPage } from '@/kit/pages'
import type { AppraisalResultHolder } from '@/types/order'

/**
 * `toIdent` opens the page that shows an appraisal result. The calling page must expose `identResult`, from which the
 * opened page reads the result.
 */
export function useIdentResult(isSellerView?: true) {
  const identResult = ref<AppraisalResultHolder['identResult']>()

  function toIdent(result: AppraisalResultHolder['identResult']) {
    identResult.value = result
    openPage('supplier/identResult/index', { isSupplier: isSellerView })
  }
  return { identResult, toIdent }
}
