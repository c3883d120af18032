import { ref } from 'vue'
import { openPage } from '@/kit/pages'
import type { ResultHolder } from '@/types/order'

/** The way to what an appraisal has found. The page offers `identResult`, from which the one that opens reads it. */
export function useIdentResult(isSupplier?: true) {
  const identResult = ref<ResultHolder['identResult']>()

  function toIdent(result: ResultHolder['identResult']) {
    identResult.value = result
    openPage('supplier/identResult/index', { isSupplier })
  }
  return { identResult, toIdent }
}
