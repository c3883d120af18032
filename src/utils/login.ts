import { goBack, redirectTab } from '@/kit/pages'
import type { UserInfo } from '@/types/account'

export { openPage as jumpUrl } from '@/kit/pages'

/**
 * Continues after sign-in: returns to the page that required it. Temporary accounts and accounts without a mobile
 * number have to bind a number first. The bind page replaces the sign-in page, so back navigation from there leads to
 * the same page.
 */
export function loginToNext(user: UserInfo) {
  if (user.isTmpAccount || !user.mobile) redirectTab('topic/bind/index')
  else goBack()
}
