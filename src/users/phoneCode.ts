import { computed, reactive, ref, watch } from 'vue'
import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'
import { isMobile } from '@/utils/texts'

const RESEND_SECONDS = 60

/**
 * State of PhoneCodeForm.vue: phone number, SMS code and their validation. `codePath` is the endpoint that sends the
 * SMS. The page submits the form with `send`.
 */
export function usePhoneCode(codePath: Endpoint<null>) {
  const { isActive } = usePage()
  const mobile = ref('')
  const code = ref('')
  const sentAt = ref<number>()
  const secondsLeft = ref(0)
  const isGetCodeDisabled = computed(() => secondsLeft.value > 0)
  /** Label of the button that requests a code. */
  const sendMsg = computed(() => (isGetCodeDisabled.value ? `${secondsLeft.value}秒后再获取` : '获取验证码'))

  // The following functions return whether the input is valid, and show a toast if it isn't.
  const requireMobile = () => mobile.value !== '' || msg('请输入手机号')
  const validateMobile = () => requireMobile() && (isMobile(mobile.value) || msg('请输入11位有效手机号'))
  const validateFields = () => requireMobile() && (code.value !== '' || msg('请输入验证码'))

  const getCode = oneAtATime(async () => {
    if (isGetCodeDisabled.value || !validateMobile()) return
    const { ok } = await callOrNotify('POST', codePath, { mobile: mobile.value })
    if (!ok) return
    sentAt.value = Date.now()
    if (isActive.value) msg('验证码获取成功')
  })

  /**
   * Submits the form; `fields` contain the code. As a code is valid only once, the user can request a new one
   * immediately if the response is dropped.
   */
  async function send<Data, RequestFields extends object>(
    path: Endpoint<Data, RequestFields>,
    fields: NoInfer<RequestFields>,
  ) {
    const response = await callOrNotify('POST', path, fields)
    if (!response.ok && response.reason === 'no-response') sentAt.value = undefined
    return response
  }

  // Computes `secondsLeft` from the clock, because phones pause timers while the user reads the text message in
  // another app.
  watch(sentAt, (sentTime, _, onCleanup) => {
    secondsLeft.value = sentTime ? RESEND_SECONDS - 1 : 0
    if (!sentTime) return
    const timer = setInterval(() => {
      secondsLeft.value = Math.max(0, RESEND_SECONDS - Math.round((Date.now() - sentTime) / 1000))
      if (secondsLeft.value === 0) clearInterval(timer)
    }, 1000)
    onCleanup(() => clearInterval(timer))
  })

  return reactive({ mobile, code, isGetCodeDisabled, sendMsg, validateMobile, validateFields, getCode, send })
}
export type PhoneCode = ReturnType<typeof usePhoneCode>
