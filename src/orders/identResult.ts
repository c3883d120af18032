import { ref } from 'vue'
import { openPage } from '@/kit/pages'
import type { ResultHolder } from '@/types/order'

/** `toIdent` opens the appraisal result page, which reads `identResult` from the calling page: expose it there. */
export function useIdentResult(isSupplier?: true) {
  const identResult = ref<ResultHolder['identResult']>()

  function toIdent(result: ResultHolder['identResult']) {
    identResult.value = result
    openPage('supplier/identResult/index', { isSupplier })
  }
  return { identResult, toIdent }
}
