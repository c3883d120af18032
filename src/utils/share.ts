/**
 * How people bring each other here. A shared address says who shared it and in which store they were; what a program code
 * says, the server knows. Whoever opens one has a referrer from then on, of whom the server hears at sign-in and with
 * each order.
 */
import { call } from '@/kit/http'
import { viewerId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { ProgramCode } from '@/types/config'
import { code_params } from '@/types/endpoints'
import { fromJson } from './json'
import { storeLink } from './storeIds'
import { excludeSpecial } from './texts'

/** What a shared address says beside the page's own keys; the opened page gets it as text. */
export interface SharePath {
  /** Shared to a chat. */
  isShare?: string
  isShareTimeline?: string
  /** The sharer, if somebody was signed in. */
  userId?: string
  /** The sharer's store, and the small shop in it: the page shows their prices and stock. */
  merchantId?: string
  shopId?: string
}

/** The sharer, for a shared address. */
export const sharer = () => ({ userId: viewerId() })
/** The sharer's name, for the title of a card; empty while nobody is signed in. */
export const sharerName = () => excludeSpecial((getStorage('userInfo') || undefined)?.nickName) ?? ''
/** The store in which the sharer is, for a shared address. */
export const sharedStore = () =>
  storeLink({
    merchantId: (getStorage('MERCHANT') || undefined)?.id,
    shopId: (getStorage('smallShop') || undefined)?.id,
  })

/** The ways in which a page can be opened through somebody else. */
interface Opened extends SharePath {
  /** The text of a program code. */
  scene?: string
  /** From the live player: JSON, encoded for an address. */
  custom_params?: string
}
interface Rules {
  /** An address shared to the timeline counts as well. */
  timeline?: boolean
  /** An address without a sharer leaves the referrer as it was. On most pages it empties it. */
  keepsOld?: boolean
}

const keep = (referrer: Id = '') => setStorage('pidCode', String(referrer))
/** Anybody can write a link. Users are numbered, so whatever else it says is nobody. */
const userIn = (text?: Id) => (/^\d+$/.test(String(text)) ? text : undefined)

/** Remembers who brought the user to a page. Gives what the program code says through which it was opened, if any. */
export async function captureReferrer(
  opened: Opened,
  { timeline, keepsOld }: Rules = {},
): Promise<ProgramCode | undefined> {
  const { isShare, isShareTimeline, merchantId, scene, custom_params } = opened
  const userId = userIn(opened.userId)
  const fromPlayer = userIn(fromJson<{ userId?: Id }>(decoded(custom_params))?.userId)
  if (fromPlayer) keep(fromPlayer)
  if ((isShare || (timeline && isShareTimeline)) && (userId || !keepsOld)) keep(userId)
  const code = scene ? await resolveCode(scene, merchantId) : undefined
  if (code) keep(code.userId)
  return code
}

/** What a program code says; nothing when the server doesn't know it, which the user has been told by then. */
export async function resolveCode(scene: string, merchantId?: string): Promise<ProgramCode | undefined> {
  const outcome = await call('GET', code_params, { scene, merchantId })
  return outcome.ok ? outcome.data : undefined
}

/** Text from a link may be anything; what can't be read says nothing. */
function decoded(text = ''): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The referrer that an order names: nobody for users who came through their own link. */
export function orderReferrer(): string | undefined {
  const referrer = getStorage('pidCode')
  return referrer && referrer !== String(viewerId()) ? referrer : undefined
}
