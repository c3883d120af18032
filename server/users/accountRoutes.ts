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
  visitor_login,
  wechat_login,
  wechat_mobile,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { smsCodeFor } from './accounts'

function readMobile(request: ApiRequest, field = 'mobile'): string {
  const mobile = request.text(field)
  if (!/^1[3-9]\d{9}$/.test(mobile)) throw new ApiError('手机号格式不正确')
  return mobile
}

/** Returns the phone number. Throws unless the request contains the SMS code that was sent to it. */
function readVerifiedMobile(request: ApiRequest, field?: string): string {
  const mobile = readMobile(request, field)
  if (!request.world.accounts.useCode(mobile, request.text('code'))) throw new ApiError('验证码错误或已过期')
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

/** Endpoints for signing in and out, binding a phone number, editing the profile, and deleting the account. */
export function accountRoutes({ get, post }: Endpoints) {
  const sendCode = (request: ApiRequest) => {
    request.world.accounts.sendCode(readMobile(request))
    return null
  }
  post(sms_login, sendCode)
  post(sms_bind_mobile, (request) => {
    request.requireUser()
    return sendCode(request)
  })

  post(mobile_login, (request) => {
    const { accounts } = request.world
    return accounts.toSignInResponse(accounts.findOrCreateByMobile(readVerifiedMobile(request)))
  })
  post(wechat_login, (request) => {
    const { accounts } = request.world
    const unionId = request.text('unionId')
    if (!unionId) throw new ApiError('微信登录失败')
    return accounts.toSignInResponse(accounts.findOrCreateByUnionId(unionId))
  })
  post(mobile_bind_mobile, (request) => {
    const { accounts } = request.world
    const account = request.requireUser()
    return accounts.toSignInResponse(accounts.bindMobile(account, readVerifiedMobile(request), request.token))
  })
  // The stand-in server sends no push messages, so it doesn't store the device.
  post(equipment_save, () => null)

  post(user_save, (request) => {
    const user = request.requireUser()
    user.avatar = request.text('avatar') || user.avatar
    user.nickName = request.text('nickName') || user.nickName
    const submittedFields = profileFields.flatMap((name) => (request.text(name) ? [[name, request.text(name)]] : []))
    const { profiles } = request.world
    profiles.set(user.id, { ...profiles.get(user.id), ...Object.fromEntries(submittedFields) })
    return null
  })
  post(logout, (request) => {
    request.requireUser()
    request.world.accounts.endToken(request.token)
    return null
  })
  post(cancellation, (request) => {
    request.world.accounts.deleteAccount(request.requireUser(), request.token)
    return null
  })
  get(user_info, (request) => {
    const { id, avatar, nickName, mobile, isDistriUser = 0, pid = 0, listShopBase } = request.requireUser()
    const pname = request.world.accounts.byId(Number(pid))?.nickName
    const commissionFields = { isDistriUser, pid, pname, listShopBase }
    return { ...request.world.profiles.get(id), avatar, nickName, mobile, ...commissionFields }
  })
}

/** Sign-in endpoints for the WeChat mini program and for the web build. */
export function externalSignInRoutes({ post }: Endpoints) {
  post(profile_login, (request) => {
    const { accounts } = request.world
    const unionId = request.text('unionid') || request.text('openId')
    if (!unionId) throw new ApiError('微信登录失败')
    const account = accounts.findOrCreateByUnionId(unionId)
    // The first user who refers this user stays their referrer.
    account.pid ??= request.text('parentId') || undefined
    return accounts.toSignInResponse(account)
  })
  // In production the server exchanges the code for the union id; here it is the union id.
  post(visitor_login, (request) => {
    const { accounts } = request.world
    accounts.setReferrer(accounts.findOrCreateByUnionId(request.text('code')), request.number('parentId'))
    return null
  })
  // In production WeChat encrypts the phone number; here it is plain text.
  post(wechat_mobile, (request) => {
    const mobile = readMobile(request, 'encryptedData')
    if (!request.world.accounts.addMobile(request.requireUser(), mobile)) throw new ApiError('该手机号已绑定其他账号')
    return { mobile }
  })

  post(api_code_login, (request) => {
    const { accounts } = request.world
    return accounts.toSignInResponse(accounts.findOrCreateByMobile(readVerifiedMobile(request, 'phone')))
  })
  // Test accounts have no passwords, so the SMS code serves as one.
  post(api_account_login, (request) => {
    const mobile = readMobile(request, 'account')
    if (request.text('password') !== smsCodeFor(mobile)) throw new ApiError('账号或密码错误')
    return request.world.accounts.toSignInResponse(request.world.accounts.findOrCreateByMobile(mobile))
  })
}
