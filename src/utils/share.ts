/**
 * Referral tracking. A shared link contains the ids of the sharer and the sharer's store; for a program code, the
 * server returns them. The sharer becomes the referrer of the user who opens the link. The app sends the referrer's id
 * to the server at sign-in and with each order.
 */
import { call, type Outcome } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { ProgramCode } from '@/types/config'
import { code_params } from '@/types/endpoints'
import { fromJson } from './json'
import { storeLinkQuery } from './storeIds'
import { excludeSpecial } from './texts'

/** Query parameters of a shared link, in addition to those of the page itself. */
export interface SharePath {
  /** Set if the link was shared to a chat. */
  isShare?: string
  /** Set if the link was shared to the timeline. */
  isShareTimeline?: string
  /** The sharer's id, if signed in. */
  userId?: string
  /** The sharer's store. It determines the prices and stock on the page. */
  merchantId?: string
  /** The sharer's small shop within the store. */
  shopId?: string
}

export const sharerQuery = () => ({ userId: signedInUserId() })
/** The sharer's nickname for the title of a share card; empty if not signed in. */
export const sharerNickname = () => (getStorage('userInfo') || undefined)?.nickName ?? ''
/** `sharerNickname` without white space and punctuation. */
export const sharerName = () => excludeSpecial(sharerNickname()) ?? ''
export const sharedStoreQuery = () =>
  storeLinkQuery({
    merchantId: (getStorage('MERCHANT') || undefined)?.id,
    shopId: (getStorage('smallShop') || undefined)?.id,
  })

/** Parameters of a page opened from a shared link, a program code or the live player. */
export interface LinkParameters extends SharePath {
  /** Content of a program code. */
  scene?: string
  /** URL-encoded JSON from the live player. */
  custom_params?: string
}
export interface ReferrerOptions {
  /** Whether links shared to the timeline count too. */
  acceptsTimeline?: boolean
  /** Keeps the previous referrer if a shared link contains no sharer. By default such a link removes it. */
  keepsPreviousReferrer?: boolean
}

const saveReferrer = (userId: Id = '') => setStorage('pidCode', String(userId))
/** Returns undefined if the id isn't a number: anybody can edit a link. */
const validUserId = (userId?: Id) => (/^\d+$/.test(String(userId)) ? userId : undefined)

/**
 * Saves the sharer of the link that has opened a page as the user's referrer. If the page was opened with a program
 * code, returns the content of the code, otherwise no data.
 */
export async function captureReferrer(
  link: LinkParameters,
  { acceptsTimeline, keepsPreviousReferrer }: ReferrerOptions = {},
): Promise<Outcome<ProgramCode>> {
  const { isShare, isShareTimeline, merchantId, scene, custom_params } = link
  const userId = validUserId(link.userId)
  const playerUserId = validUserId(fromJson<{ userId?: Id }>(decodeQueryValue(custom_params))?.userId)
  if (playerUserId) saveReferrer(playerUserId)
  const isSharedLink = isShare || (acceptsTimeline && isShareTimeline)
  if (isSharedLink && (userId || !keepsPreviousReferrer)) saveReferrer(userId)
  if (!scene) return { ok: true, data: undefined }
  const programCode = await fetchProgramCodeContent(scene, merchantId)
  if (programCode.ok && programCode.data) saveReferrer(programCode.data.userId)
  return programCode
}

export const fetchProgramCodeContent = (scene: string, merchantId?: string) =>
  call('GET', code_params, { scene, merchantId })

/** Decodes a query value; returns it unchanged if it is malformed. */
function decodeQueryValue(text = ''): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Returns the referrer's id for an order; undefined if there is none or if users opened their own link. */
export function orderReferrer(): string | undefined {
  const referrer = getStorage('pidCode')
  return referrer && referrer !== String(signedInUserId()) ? referrer : undefined
}
