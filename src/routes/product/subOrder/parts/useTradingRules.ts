import { computed, reactive, ref } from 'vue'
import { call, callAloud } from '@/kit/http'
import { isAuth } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { BehaviorCode } from '@/types/behavior'
import { behavior_is, behavior_save } from '@/types/endpoints'
import { config } from '@/utils/config'

const record = () => ({ ...BehaviorCode.acceptAgreement, bindId: isAuth() ?? '' })

/** The rules that buyers accept once: for this order, or for good. */
export function useTradingRules() {
  const agreeOfficial = ref(false)
  const isShowAgreePop = ref(false)
  const agreeContent = computed(() => {
    const { official_rules = '', personal_rules = '', authentication_service = '', defects_service = '' } = config()
    return [official_rules, personal_rules, authentication_service, defects_service].join('')
  })

  /** Without an acceptance the rules open, and the user submits again after reading them. */
  async function areAccepted(): Promise<boolean> {
    if (agreeOfficial.value || getStorage('isAgreeXz')) return true
    const answer = await callAloud('GET', behavior_is, record())
    if (answer.ok && !answer.data) isShowAgreePop.value = true
    return answer.ok && Boolean(answer.data)
  }
  /** Whoever can't be heard agrees for this time, and is asked again the next. */
  async function agreeService(forGood: boolean) {
    agreeOfficial.value = true
    isShowAgreePop.value = false
    if (forGood && (await call('POST', behavior_save, record())).ok) setStorage('isAgreeXz', true)
  }
  function refuseService() {
    agreeOfficial.value = false
    isShowAgreePop.value = false
  }

  return reactive({ isShowAgreePop, agreeContent, areAccepted, agreeService, refuseService })
}
