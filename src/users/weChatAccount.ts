/**
 * Signing in and binding a phone number with the user's WeChat account, which is available only in the mini program.
 * Elsewhere, the app opens its own page for signing in or binding a number. The callbacks `onSignedIn` and `onBound`
 * are called on success: in the mini program immediately, elsewhere when the user comes back from that page.
 */
import { call, callOrNotify } from '@/kit/http'
import type { UntypedFields } from '@/types/endpoint'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { SessionKeys } from '@/kit/phone/shell'
import { updateUser, signedInUserId, completeSignIn, redirectIndex } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { profile_login, visitor_login, wechat_mobile } from '@/types/endpoints'
import type { SharePath } from '@/utils/share'

/** Whether the signed-in user has bound a phone number. */
export const hasMobile = () => Boolean((getStorage('userInfo') || undefined)?.mobile)

/**
 * For something that the user does on another page, such as signing in. Returns a function that opens that page and,
 * when the user comes back, calls `onDone` if `isDone()`. If it is done already, it calls `onDone` at once.
 */
function useOtherPage(isDone: () => boolean, onDone: () => void) {
  let isAway = false
  onShow(() => {
    if (isAway && isDone()) onDone()
    isAway = false
  })
  return (openOtherPage: () => void) => {
    if (isDone()) return onDone()
    isAway = true
    openOtherPage()
  }
}

/**
 * Fetches the session keys in advance: WeChat shows its permission dialog only directly after a tap, so the tap
 * handler can't wait for a request.
 */
function usePrefetchedSession() {
  let keys: Partial<SessionKeys> = {}
  void phone.miniProgram?.fetchSession().then(
    (sessionKeys) => (keys = sessionKeys),
    () => {},
  )
  return () => keys
}

/** Id of the referrer: the user who invited this one to the app. */
const parentId = () => getStorage('pidCode')

/** Tells the server who has invited a visitor to a store, before they sign in. Only possible in the mini program. */
export async function saveVisitorReferrer({ merchantId, shopId }: SharePath) {
  const code = await phone.miniProgram?.fetchLoginCode().catch(() => undefined)
  if (code) await call('POST', visitor_login, { code, parentId: parentId(), merchantId: merchantId || shopId })
}

export function useWeChatSignIn(onSignedIn: () => void, { sendsUnionId = false } = {}) {
  const sessionKeys = usePrefetchedSession()
  const signInOnOtherPage = useOtherPage(() => Boolean(signedInUserId()), onSignedIn)

  return oneAtATime(async () => {
    if (!phone.miniProgram) return signInOnOtherPage(redirectIndex)
    const encryptedProfile = await phone.miniProgram
      .requestProfile('注册')
      .catch((error: Error) => void msg(error.message))
    if (!encryptedProfile) return
    const { session_key: sessionKey, openid: openId, unionid } = sessionKeys()
    const fields: UntypedFields = {
      sessionKey,
      openId,
      ...encryptedProfile,
      parentId: parentId(),
      ...(sendsUnionId && { unionid }),
    }
    const response = await callOrNotify('POST', profile_login, fields)
    if (!response.ok || !response.data) return
    completeSignIn(response.data)
    onSignedIn()
  })
}

export function useWeChatMobile(onBound: () => void, { sendsReferrer = false } = {}) {
  const sessionKeys = usePrefetchedSession()
  const bindOnOtherPage = useOtherPage(hasMobile, onBound)

  return oneAtATime(async () => {
    if (!phone.miniProgram)
      return bindOnOtherPage(() => (signedInUserId() ? openPage('topic/bind/index') : redirectIndex()))
    const encryptedMobile = await phone.miniProgram.requestPhoneNumber()
    if (!encryptedMobile) return
    const fields = {
      sessionKey: sessionKeys().session_key,
      ...encryptedMobile,
      ...(sendsReferrer && { parentId: parentId() }),
    }
    const response = await callOrNotify('POST', wechat_mobile, fields)
    if (!response.ok || !response.data?.mobile) return
    updateUser({ mobile: response.data.mobile })
    onBound()
  })
}
