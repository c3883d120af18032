import {
  api_account_login,
  api_code_login,
  cancellation,
  equipment_save,
  logout,
  mobile_bind_mobile,
  mobile_login,
  profile_login,
  sms_bind_mobile,
  sms_login,
  user_info,
  user_save,
  wechat_login,
  wechat_mobile,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { codeFor } from './accounts'

function mobileOf(asked: Asked, field = 'mobile'): string {
  const mobile = asked.text(field)
  if (!/^1[3-9]\d{9}$/.test(mobile)) throw new Refusal('手机号格式不正确')
  return mobile
}

function checkCode(asked: Asked, field?: string): string {
  const mobile = mobileOf(asked, field)
  if (!asked.world.accounts.useCode(mobile, asked.text('code'))) throw new Refusal('验证码错误或已过期')
  return mobile
}

/**
 * Profile fields. They are stored separately from the account, because every sign-in response contains the whole
 * account.
 */
const profileFields = [
  'realName',
  'cardNo',
  'gender',
  'birthday',
  'district',
  'areaAdd',
  'address',
  'brief',
  'shopBrief',
  'interactImg',
  'shopImg',
  'params',
] as const

/** Endpoints for signing in and out, the profile, and binding a phone number to an account without one. */
export function accountRoutes({ get, post }: Endpoints) {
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

  post(user_save, (asked) => {
    const user = asked.signedIn()
    user.avatar = asked.text('avatar') || user.avatar
    user.nickName = asked.text('nickName') || user.nickName
    const given = profileFields.flatMap((name) => (asked.text(name) ? [[name, asked.text(name)]] : []))
    const { profiles } = asked.world
    profiles.set(user.id, { ...profiles.get(user.id), ...Object.fromEntries(given) })
    return null
  })
  post(logout, (asked) => {
    asked.signedIn()
    asked.world.accounts.endToken(asked.token)
    return null
  })
  post(cancellation, (asked) => {
    asked.world.accounts.end(asked.signedIn(), asked.token)
    return null
  })
  get(user_info, (asked) => {
    const { id, avatar, nickName, mobile, isDistriUser = 0, pid = 0, listShopBase } = asked.signedIn()
    const pname = asked.world.accounts.byId(Number(pid))?.nickName
    const programme = { isDistriUser, pid, pname, listShopBase }
    return { ...asked.world.profiles.get(id), avatar, nickName, mobile, ...programme }
  })
}

/** Sign-in endpoints of the companion mini program and the web form. */
export function otherSignInRoutes({ post }: Endpoints) {
  post(profile_login, (asked) => {
    const { accounts } = asked.world
    const person = asked.text('unionid') || asked.text('openId')
    if (!person) throw new Refusal('微信登录失败')
    const account = accounts.byUnionId(person)
    account.pid ??= asked.text('parentId') || undefined
    return accounts.userInfo(account)
  })
  // In production the messaging platform encrypts the phone number; here it is plain text.
  post(wechat_mobile, (asked) => {
    const mobile = mobileOf(asked, 'encryptedData')
    if (!asked.world.accounts.addMobile(asked.signedIn(), mobile)) throw new Refusal('该手机号已绑定其他账号')
    return { mobile }
  })

  post(api_code_login, (asked) => {
    const { accounts } = asked.world
    return accounts.userInfo(accounts.byMobile(checkCode(asked, 'phone')))
  })
  // Test accounts have no passwords, so the SMS code serves as one.
  post(api_account_login, (asked) => {
    const mobile = mobileOf(asked, 'account')
    if (asked.text('password') !== codeFor(mobile)) throw new Refusal('账号或密码错误')
    return asked.world.accounts.userInfo(asked.world.accounts.byMobile(mobile))
  })
}
