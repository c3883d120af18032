import { msg } from '@/kit/toasts'
import { pathTo } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { companionProgram } from '@/kit/settings'
import type { Code, Id } from '@/types/account'

/**
 * Opens the payment page of the companion mini program, which doesn't report the payment result to the app. If WeChat
 * isn't installed, shows a message and returns false.
 */
export function openMiniProgram(orderId: Id, payMoney: Code, payType?: Code): boolean {
  if (!phone.hasWeChat()) {
    msg('您的手机上未安装微信')
    return false
  }
  const path = pathTo('topic/wxPay/index', { orderId, payMoney, payType: payType || undefined })
  phone
    .openMiniProgram({ ...companionProgram, path })
    .catch((error: unknown) => console.warn('The mini program did not open.', error))
  return true
}
