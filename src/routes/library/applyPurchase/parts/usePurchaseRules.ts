import { computed, reactive, ref } from 'vue'
import { call, callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isAuth } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { BehaviorCode } from '@/types/behavior'
import { behavior_is, behavior_save } from '@/types/endpoints'
import { config } from '@/utils/config'

const record = () => ({ ...BehaviorCode.acceptAgreement, bindId: isAuth() ?? '' })

/** The agreement about purchases on behalf: accepted for this page, or for good. */
export function usePurchaseRules() {
  const isAgreeMent = ref(false)
  const isShowAgreePop = ref(false)

  async function areAccepted(): Promise<boolean> {
    if (isAgreeMent.value || getStorage('isAgreeDg')) return true
    const answer = await callAloud('GET', behavior_is, record())
    if (!answer.ok || answer.data) return answer.ok
    isShowAgreePop.value = true
    msg('请先阅读并同意代购协议')
    return false
  }
  /** Whoever can't be heard agrees for this time, and is asked again the next. */
  async function agreeService(forGood: boolean) {
    isAgreeMent.value = true
    isShowAgreePop.value = false
    if (forGood && (await call('POST', behavior_save, record())).ok) setStorage('isAgreeDg', true)
  }
  function refuseService() {
    isAgreeMent.value = false
    isShowAgreePop.value = false
  }
  const agreeContent = computed(() => String(config().purchase_agreement ?? ''))
  return reactive({ isShowAgreePop, agreeContent, areAccepted, agreeService, refuseService })
}
