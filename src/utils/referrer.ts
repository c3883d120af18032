import { setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import { fromJson } from './json'

/** Text from a link may be anything; what can't be read says nothing. */
function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Remembers who brought the visitor: through the live player's parameters, or by a shared link, which counts more. */
export function keepReferrer({ custom_params = '', isShare, userId }: { custom_params?: string; isShare?: string; userId?: string }) {
  const fromPlayer = fromJson<{ userId?: Id }>(decoded(custom_params))?.userId
  const referrer = (isShare && userId) || fromPlayer
  if (referrer) setStorage('pidCode', String(referrer))
}
