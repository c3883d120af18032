/**
 * Referral tracking. A shared link contains the sharer and the sharer's store; for a program code, the server returns
 * them. The sharer becomes the user's referrer, who is sent to the server at sign-in and with each order.
 */
import { call } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { ProgramCode } from '@/types/config'
import { code_params } from '@/types/endpoints'
import { fromJson } from './json'
import { storeLink } from './storeIds'
import { excludeSpecial } from './texts'

/** Query parameters of a shared link, in addition to those of the page itself. */
export interface SharePath {
  /** Set if the link was shared to a chat. */
  isShare?: string
  isShareTimeline?: string
  /** The sharer's id, if signed in. */
  userId?: string
  /** The sharer's store, and the small shop in it. They determine the prices and stock on the page. */
  merchantId?: string
  shopId?: string
}

export const sharer = () => ({ userId: signedInUserId() })
/** The sharer's nickname for the title of a share card; empty if not signed in. */
export const sharerName = () => excludeSpecial((getStorage('userInfo') || undefined)?.nickName) ?? ''
export const sharedStore = () =>
  storeLink({
    merchantId: (getStorage('MERCHANT') || undefined)?.id,
    shopId: (getStorage('smallShop') || undefined)?.id,
  })

/** Parameters of a page opened from a shared link, a program code or the live player. */
interface Opened extends SharePath {
  /** Content of a program code. */
  scene?: string
  /** URL-encoded JSON from the live player. */
  custom_params?: string
}
interface Rules {
  /** Also accepts links shared to the timeline. */
  timeline?: boolean
  /** Keeps the previous referrer if the link has no sharer. Most pages clear it. */
  keepsPrevious?: boolean
}

const storeReferrer = (referrer: Id = '') => setStorage('pidCode', String(referrer))
/** Links can be edited by anyone: accepts only numeric user ids. */
const validUserId = (text?: Id) => (/^\d+$/.test(String(text)) ? text : undefined)

/**
 * Stores the user who referred the visitor to a page. If the page was opened with a program code, returns the code's
 * parameters.
 */
export async function captureReferrer(
  opened: Opened,
  { timeline, keepsPrevious }: Rules = {},
): Promise<ProgramCode | undefined> {
  const { isShare, isShareTimeline, merchantId, scene, custom_params } = opened
  const userId = validUserId(opened.userId)
  const fromPlayer = validUserId(fromJson<{ userId?: Id }>(decoded(custom_params))?.userId)
  if (fromPlayer) storeReferrer(fromPlayer)
  if ((isShare || (timeline && isShareTimeline)) && (userId || !keepsPrevious)) storeReferrer(userId)
  const code = scene ? await resolveCode(scene, merchantId) : undefined
  if (code) storeReferrer(code.userId)
  return code
}

/**
 * Loads the parameters of a program code; undefined if that fails, in which case the user has seen the error message.
 */
export async function resolveCode(scene: string, merchantId?: string): Promise<ProgramCode | undefined> {
  const outcome = await call('GET', code_params, { scene, merchantId })
  return outcome.ok ? outcome.data : undefined
}

/** Decodes a query value; returns it unchanged if it is malformed. */
function decoded(text = ''): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Returns the referrer for an order; undefined for users who opened their own link. */
export function orderReferrer(): string | undefined {
  const referrer = getStorage('pidCode')
  return referrer && referrer !== String(signedInUserId()) ? referrer : undefined
}
