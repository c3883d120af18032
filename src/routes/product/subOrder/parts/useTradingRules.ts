import { computed, reactive, ref } from 'vue'
import { callAloud } from '@/kit/http'
import { isAuth } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import type { ServerConfig } from '@/types/config'
import { behavior_is } from '@/types/endpoints'
import { BehaviorCode, saveBehavior } from '@/utils/request'

const record = () => ({ ...BehaviorCode.acceptAgreement, bindId: isAuth() ?? '' })

/** The rules that buyers accept once: for this order, or for good. */
export function useTradingRules(about: () => ServerConfig) {
  const agreeOfficial = ref(false)
  const isShowAgreePop = ref(false)
  const agreeContent = computed(() => {
    const { official_rules = '', personal_rules = '', authentication_service = '', defects_service = '' } = about()
    return [official_rules, personal_rules, authentication_service, defects_service].join('')
  })

  /** Without an acceptance the rules open, and the user submits again after reading them. */
  async function areAccepted(): Promise<boolean> {
    if (agreeOfficial.value || getStorage('isAgreeXz')) return true
    const answer = await callAloud('GET', behavior_is, record())
    if (answer.ok && !answer.data) isShowAgreePop.value = true
    return answer.ok && Boolean(answer.data)
  }
  function agreeService(forGood: boolean) {
    agreeOfficial.value = true
    isShowAgreePop.value = false
    if (forGood) saveBehavior(record(), () => setStorage('isAgreeXz', true))
  }
  function refuseService() {
    agreeOfficial.value = false
    isShowAgreePop.value = false
  }

  return reactive({ isShowAgreePop, agreeContent, areAccepted, agreeService, refuseService })
}
