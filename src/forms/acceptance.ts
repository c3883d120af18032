import { computed, reactive, ref } from 'vue'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { signedInUserId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { BehaviorCode } from '@/types/behavior'
import { behavior_is, behavior_save } from '@/types/endpoints'

const acceptanceFields = () => ({ ...BehaviorCode.acceptAgreement, bindId: signedInUserId() ?? '' })

/**
 * Agreement that must be accepted before a form is submitted, either for this page only or permanently. `<AgreePop>`
 * displays it.
 */
export function useAcceptance(storageKey: 'isAgreeXz' | 'isAgreeDg', agreementHtml: () => string, promptText?: string) {
  const isAccepted = ref(false)
  const isShowAgreePop = ref(false)

  /**
   * Returns whether the agreement is accepted. If not, opens it, and the user has to submit again after accepting. Also
   * returns false, after an error message, if the request fails.
   */
  async function ensureAccepted(): Promise<boolean> {
    if (isAccepted.value || getStorage(storageKey)) return true
    const response = await callOrNotify('GET', behavior_is, acceptanceFields())
    if (!response.ok || response.data) return response.ok
    isShowAgreePop.value = true
    return msg(promptText)
  }
  function close(isNowAccepted: boolean) {
    isAccepted.value = isNowAccepted
    isShowAgreePop.value = false
  }
  /** If a permanent acceptance can't be saved, it holds for this page only. */
  async function agreeService(isPermanent: boolean) {
    close(true)
    if (isPermanent && (await call('POST', behavior_save, acceptanceFields())).ok) setStorage(storageKey, true)
  }

  return reactive({
    isShowAgreePop,
    agreeContent: computed(agreementHtml),
    ensureAccepted,
    agreeService,
    refuseService: () => close(false),
  })
}
