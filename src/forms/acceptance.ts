import { computed, reactive, ref } from 'vue'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { signedInUserId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { BehaviorCode } from '@/types/behavior'
import { behavior_is, behavior_save } from '@/types/endpoints'

/** The same fields for both agreements, so a permanent acceptance of one also counts for the other. */
const acceptanceFields = () => ({ ...BehaviorCode.acceptAgreement, bindId: signedInUserId() ?? '' })

/**
 * Agreement that must be accepted before a form is submitted, either for this page only or permanently. `<AgreePop>`
 * displays it.
 */
export function useAcceptance(
  /** `isAgreeXz` for the trading rules (交易须知), `isAgreeDg` for the agreement on purchases on behalf (代购协议). */
  storageKey: 'isAgreeXz' | 'isAgreeDg',
  agreementHtml: () => string,
  promptText?: string,
) {
  const isAccepted = ref(false)
  const isShowAgreePop = ref(false)

  /**
   * Returns whether the agreement is accepted. If not, opens it, and the user has to submit the form again after
   * accepting. If the server can't be asked for an earlier acceptance, shows an error message and returns false.
   */
  async function ensureAccepted(): Promise<boolean> {
    if (isAccepted.value || getStorage(storageKey)) return true
    const response = await callOrNotify('GET', behavior_is, acceptanceFields())
    if (!response.ok) return false
    if (response.data) return true
    isShowAgreePop.value = true
    msg(promptText)
    return false
  }
  function closeAgreement(hasAccepted: boolean) {
    isAccepted.value = hasAccepted
    isShowAgreePop.value = false
  }
  /** Accepts the agreement. If a permanent acceptance can't be saved, it holds for this page only. */
  async function agreeService(isPermanent: boolean) {
    closeAgreement(true)
    if (isPermanent && (await call('POST', behavior_save, acceptanceFields())).ok) setStorage(storageKey, true)
  }

  return reactive({
    isShowAgreePop,
    agreeContent: computed(agreementHtml),
    ensureAccepted,
    agreeService,
    refuseService: () => closeAgreement(false),
  })
}
