import { computed, reactive, ref, watch } from 'vue'
import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { isMobile } from '@/utils/texts'

const RESEND_SECONDS = 60

/**
 * Phone number and SMS code with their validation, rendered by PhoneCodeForm.vue. The page decides which request to
 * send in the end.
 */
export function usePhoneCode(codePath: Endpoint<null>) {
  const { isActive } = usePage()
  const mobile = ref('')
  const code = ref('')
  const sentAt = ref<number>()
  const secondsLeft = ref(0)
  const isGetCodeDisabled = computed(() => secondsLeft.value > 0)
  const sendMsg = computed(() => (isGetCodeDisabled.value ? `${secondsLeft.value}秒后再获取` : '获取验证码'))

  const hasMobileInput = () => mobile.value !== '' || msg('请输入手机号')
  /** Whether the number is a valid mobile number; shows a toast if not. */
  const hasValidMobile = () => hasMobileInput() && (isMobile(mobile.value) || msg('请输入11位有效手机号'))
  /** Whether both fields are filled in; shows a toast if not. */
  const isComplete = () => hasMobileInput() && (code.value !== '' || msg('请输入验证码'))

  const getCode = oneAtATime(async () => {
    if (isGetCodeDisabled.value || !hasValidMobile()) return
    const { ok } = await callOrNotify('POST', codePath, { mobile: mobile.value })
    if (!ok) return
    sentAt.value = Date.now()
    if (isActive.value) msg('验证码获取成功')
  })

  /**
   * Sends a request that contains the code. A code is valid only once, so after a dropped response the user can get a
   * new one immediately.
   */
  async function send<Answer, Sent extends object>(path: Endpoint<Answer, Sent>, fields: NoInfer<Sent>) {
    const answer = await callOrNotify('POST', path, fields)
    if (!answer.ok && answer.reason === 'no-response') sentAt.value = undefined
    return answer
  }

  // Computed from the clock, because phones pause timers while the user reads the text message in another app.
  watch(sentAt, (sentTime, _, onCleanup) => {
    secondsLeft.value = sentTime ? RESEND_SECONDS - 1 : 0
    if (!sentTime) return
    const timer = setInterval(() => {
      secondsLeft.value = Math.max(0, RESEND_SECONDS - Math.round((Date.now() - sentTime) / 1000))
      if (secondsLeft.value === 0) clearInterval(timer)
    }, 1000)
    onCleanup(() => clearInterval(timer))
  })

  return reactive({ mobile, code, isGetCodeDisabled, sendMsg, hasValidMobile, isComplete, getCode, send })
}
export type PhoneCode = ReturnType<typeof usePhoneCode>
