import { computed, reactive, ref } from 'vue'
import { call, callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { viewerId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { BehaviorCode } from '@/types/behavior'
import { behavior_is, behavior_save } from '@/types/endpoints'

const record = () => ({ ...BehaviorCode.acceptAgreement, bindId: viewerId() ?? '' })

/** An agreement that has to be accepted before something goes out: for this page, or for good. `<AgreePop>` shows its text. */
export function useAcceptance(keptAs: 'isAgreeXz' | 'isAgreeDg', text: () => string, hint?: string) {
  const isAccepted = ref(false)
  const isShowAgreePop = ref(false)

  /** Without an acceptance the agreement opens, and the user submits again after reading it. */
  async function areAccepted(): Promise<boolean> {
    if (isAccepted.value || getStorage(keptAs)) return true
    const answer = await callAloud('GET', behavior_is, record())
    if (!answer.ok || answer.data) return answer.ok
    isShowAgreePop.value = true
    return msg(hint)
  }
  function close(is: boolean) {
    isAccepted.value = is
    isShowAgreePop.value = false
  }
  /** Whoever can't be heard agrees for this time, and is asked again the next. */
  async function agreeService(forGood: boolean) {
    close(true)
    if (forGood && (await call('POST', behavior_save, record())).ok) setStorage(keptAs, true)
  }

  return reactive({
    isShowAgreePop,
    agreeContent: computed(text),
    areAccepted,
    agreeService,
    refuseService: () => close(false),
  })
}
