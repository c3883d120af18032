import { ref } from 'vue'
import { openPage } from '@/kit/pages'
import type { AppraisalResultHolder } from '@/types/order'

/** `toIdent` opens the appraisal result page, which reads `identResult` from the calling page: expose it there. */
export function useIdentResult(isSupplier?: true) {
  const identResult = ref<AppraisalResultHolder['identResult']>()

  function toIdent(result: AppraisalResultHolder['identResult']) {
    identResult.value = result
    openPage('supplier/identResult/index', { isSupplier })
  }
  return { identResult, toIdent }
}
