/**
 * Signing in and binding a number on the way to something else: `then` runs as soon as the user has what was missing.
 * Inside the messaging platform its own account does both. The app opens its own pages for it, and goes on when the user
 * comes back from there.
 */
import { callAloud } from '@/kit/http'
import type { Fields } from '@/types/endpoint'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { SessionKeys } from '@/kit/phone/shell'
import { changeUser, viewerId, keepUser, redirectIndex } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { profile_login, wechat_mobile } from '@/types/endpoints'

export const hasMobile = () => Boolean((getStorage('userInfo') || undefined)?.mobile)

/** Over another page of the app, and on from here if the user comes back with what was missing. */
function useDetour(isThere: () => boolean, then: () => void) {
  let isAway = false
  onShow(() => {
    if (isAway && isThere()) then()
    isAway = false
  })
  return (open: () => void) => {
    if (isThere()) return then()
    isAway = true
    open()
  }
}

/** Asked for before they are needed, as the platform shows its questions only right after a tap. */
function useSession() {
  let keys: Partial<SessionKeys> = {}
  void phone.miniProgram?.session().then(
    (given) => (keys = given),
    () => {},
  )
  return () => keys
}

/** Who brought the user here. */
const parentId = () => getStorage('pidCode')

export function useWeChatSignIn(then: () => void, { sendsUnionId = false } = {}) {
  const session = useSession()
  const detour = useDetour(() => Boolean(viewerId()), then)

  return oneAtATime(async () => {
    if (!phone.miniProgram) return detour(redirectIndex)
    const sealed = await phone.miniProgram.profile('注册').catch((error: Error) => void msg(error.message))
    if (!sealed) return
    const { session_key: sessionKey, openid: openId, unionid } = session()
    const fields: Fields = { sessionKey, openId, ...sealed, parentId: parentId(), ...(sendsUnionId && { unionid }) }
    const answer = await callAloud('POST', profile_login, fields)
    if (!answer.ok || !answer.data) return
    keepUser(answer.data)
    then()
  })
}

export function useWeChatMobile(then: () => void) {
  const session = useSession()
  const detour = useDetour(hasMobile, then)

  return oneAtATime(async () => {
    if (!phone.miniProgram) return detour(() => (viewerId() ? openPage('topic/bind/index') : redirectIndex()))
    const sealed = await phone.miniProgram.phoneNumber()
    if (!sealed) return
    const fields = { sessionKey: session().session_key, ...sealed, parentId: parentId() }
    const answer = await callAloud('POST', wechat_mobile, fields)
    if (!answer.ok || !answer.data?.mobile) return
    changeUser({ mobile: answer.data.mobile })
    then()
  })
}
