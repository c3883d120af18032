import { computed, reactive, ref } from 'vue'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/notices'
import { signedInUserId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { BehaviorCode } from '@/types/behavior'
import { behavior_is, behavior_save } from '@/types/endpoints'

const acceptanceRequest = () => ({ ...BehaviorCode.acceptAgreement, bindId: signedInUserId() ?? '' })

/**
 * Agreement that must be accepted before submitting, either once for this page or permanently. `<AgreePop>` shows its
 * text.
 */
export function useAcceptance(storageKey: 'isAgreeXz' | 'isAgreeDg', text: () => string, hint?: string) {
  const isAccepted = ref(false)
  const isShowAgreePop = ref(false)

  /** Returns whether the agreement is accepted. If not, opens it; the user submits again after accepting. */
  async function ensureAccepted(): Promise<boolean> {
    if (isAccepted.value || getStorage(storageKey)) return true
    const answer = await callOrNotify('GET', behavior_is, acceptanceRequest())
    if (!answer.ok || answer.data) return answer.ok
    isShowAgreePop.value = true
    return msg(hint)
  }
  function close(is: boolean) {
    isAccepted.value = is
    isShowAgreePop.value = false
  }
  /** If the permanent acceptance can't be saved, it holds for this page only and is requested again next time. */
  async function agreeService(forGood: boolean) {
    close(true)
    if (forGood && (await call('POST', behavior_save, acceptanceRequest())).ok) setStorage(storageKey, true)
  }

  return reactive({
    isShowAgreePop,
    agreeContent: computed(text),
    ensureAccepted,
    agreeService,
    refuseService: () => close(false),
  })
}
