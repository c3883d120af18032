/**
 * Signing in and binding a phone number as a step towards another action: `onFulfilled` is called as soon as the
 * requirement is met. Inside the mini program, the platform's account provides both. Elsewhere the app opens its own
 * pages, and `onFulfilled` is called when the user comes back.
 */
import { callOrNotify } from '@/kit/http'
import type { UntypedFields } from '@/types/endpoint'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { SessionKeys } from '@/kit/phone/shell'
import { updateUser, signedInUserId, completeSignIn, redirectIndex } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { profile_login, wechat_mobile } from '@/types/endpoints'

export const hasMobile = () => Boolean((getStorage('userInfo') || undefined)?.mobile)

/**
 * Returns a function that calls `onFulfilled` if the requirement is met. Otherwise it opens another page, and checks
 * again when the user comes back.
 */
function useDetour(isFulfilled: () => boolean, onFulfilled: () => void) {
  let isAway = false
  onShow(() => {
    if (isAway && isFulfilled()) onFulfilled()
    isAway = false
  })
  return (open: () => void) => {
    if (isFulfilled()) return onFulfilled()
    isAway = true
    open()
  }
}

/**
 * Fetches the session keys in advance: the platform shows its permission dialog only directly after a tap, so the tap
 * handler can't wait for a request.
 */
function useSession() {
  let keys: Partial<SessionKeys> = {}
  void phone.miniProgram?.fetchSession().then(
    (sessionKeys) => (keys = sessionKeys),
    () => {},
  )
  return () => keys
}

/** Id of the user who referred this one. */
const parentId = () => getStorage('pidCode')

export function useWeChatSignIn(onFulfilled: () => void, { sendsUnionId = false } = {}) {
  const session = useSession()
  const runOrOpenPage = useDetour(() => Boolean(signedInUserId()), onFulfilled)

  return oneAtATime(async () => {
    if (!phone.miniProgram) return runOrOpenPage(redirectIndex)
    const encryptedData = await phone.miniProgram
      .requestProfile('注册')
      .catch((error: Error) => void msg(error.message))
    if (!encryptedData) return
    const { session_key: sessionKey, openid: openId, unionid } = session()
    const fields: UntypedFields = {
      sessionKey,
      openId,
      ...encryptedData,
      parentId: parentId(),
      ...(sendsUnionId && { unionid }),
    }
    const answer = await callOrNotify('POST', profile_login, fields)
    if (!answer.ok || !answer.data) return
    completeSignIn(answer.data)
    onFulfilled()
  })
}

export function useWeChatMobile(onFulfilled: () => void) {
  const session = useSession()
  const runOrOpenPage = useDetour(hasMobile, onFulfilled)

  return oneAtATime(async () => {
    if (!phone.miniProgram)
      return runOrOpenPage(() => (signedInUserId() ? openPage('topic/bind/index') : redirectIndex()))
    const encryptedData = await phone.miniProgram.requestPhoneNumber()
    if (!encryptedData) return
    const fields = { sessionKey: session().session_key, ...encryptedData, parentId: parentId() }
    const answer = await callOrNotify('POST', wechat_mobile, fields)
    if (!answer.ok || !answer.data?.mobile) return
    updateUser({ mobile: answer.data.mobile })
    onFulfilled()
  })
}
