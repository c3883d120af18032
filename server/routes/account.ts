import { equipment_save, mobile_bind_mobile, mobile_login, sms_bind_mobile, sms_login, wechat_login } from '../../src/types/endpoints'
import { Refusal, type Asked, type Endpoints } from '../answer'

function mobileOf(asked: Asked): string {
  const mobile = asked.text('mobile')
  if (!/^1[3-9]\d{9}$/.test(mobile)) throw new Refusal('手机号格式不正确')
  return mobile
}

function checkCode(asked: Asked): string {
  const mobile = mobileOf(asked)
  if (!asked.world.accounts.useCode(mobile, asked.text('code'))) throw new Refusal('验证码错误或已过期')
  return mobile
}

/** Signing in by SMS code or through the messaging platform, and binding a number to an account without one. */
export function accountRoutes({ post }: Endpoints) {
  const sendCode = (asked: Asked) => {
    asked.world.accounts.sendCode(mobileOf(asked))
    return null
  }
  post(sms_login, sendCode)
  post(sms_bind_mobile, (asked) => asked.signedIn() && sendCode(asked))

  post(mobile_login, (asked) => {
    const { accounts } = asked.world
    return accounts.userInfo(accounts.byMobile(checkCode(asked)))
  })
  post(wechat_login, (asked) => {
    const { accounts } = asked.world
    const unionId = asked.text('unionId')
    if (!unionId) throw new Refusal('微信登录失败')
    return accounts.userInfo(accounts.byUnionId(unionId))
  })
  post(mobile_bind_mobile, (asked) => {
    const { accounts } = asked.world
    const account = asked.signedIn()
    return accounts.userInfo(accounts.bind(account, checkCode(asked), asked.token))
  })
  post(equipment_save, () => null)
}
