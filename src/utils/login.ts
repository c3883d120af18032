import { goBack, redirectTab } from '@/kit/pages'
import type { UserInfo } from '@/types/account'

/** For external callers: code of the app uses `openPage`. */
export { openPage as jumpUrl } from '@/kit/pages'

/**
 * Continues after sign-in: returns to the page that required it. Temporary accounts and accounts without a mobile
 * number have to bind a number first, on a page that replaces the sign-in page.
 */
export function loginToNext(user: UserInfo) {
  if (user.isTmpAccount || !user.mobile) redirectTab('topic/bind/index')
  else goBack()
}
