import { goBack, redirectTab } from '@/kit/pages'
import type { UserInfo } from '@/types/account'

export { openPage as jumpUrl } from '@/kit/pages'

/**
 * Leads on from the sign-in page: back to the page that needed a user. A temporary account, or one without a number,
 * binds its number first; that page takes the place of the sign-in page, so its way back is the same.
 */
export function loginToNext(user: UserInfo) {
  if (user.isTmpAccount || !user.mobile) redirectTab('topic/bind/index')
  else goBack()
}
