/** The signed-in user, and the redirect to the sign-in page. */
import { ref } from 'vue'
import type { UserInfo } from '@/types/account'
import { canUseApp, isRestarting, setOwner } from './owner'
import { activePage, openPage, renewPages, type Page } from './pages'
import { removeUserData, getStorage, setStorage } from './storage'

export const SIGN_IN_ROUTE = 'pages/applogin/index'
export const BIND_ROUTE = 'topic/bind/index'

/**
 * Pages that don't open the sign-in page until the user taps on them, because they have already opened it. Otherwise a
 * user who declines to sign in would be sent back there by each request that the page sends.
 */
const pagesWithoutRedirect = new WeakSet<Page>()
const allowSignInPage = () => void (activePage.value && pagesWithoutRedirect.delete(activePage.value))
for (const type of ['click', 'submit']) document.addEventListener(type, allowSignInPage, { capture: true })

/** Keeps the active page from opening the sign-in page until the next tap. */
export const suppressSignInPage = () => void (activePage.value && pagesWithoutRedirect.add(activePage.value))

/**
 * Opens the sign-in page on top of the active page, unless that page has already opened it and the user hasn't tapped
 * since. `suffix` is appended to its URL, e.g. query parameters.
 */
export function redirectIndex(suffix = ''): false | undefined {
  const page = activePage.value
  if (page && pagesWithoutRedirect.has(page)) return false
  suppressSignInPage()
  const route = page?.route
  if (route) setStorage('REDIRECT_URL', `/${route}`)
  if (route === SIGN_IN_ROUTE) return undefined
  openPage(SIGN_IN_ROUTE + suffix)
  return false
}

/** Number of sign-ins and bound phone numbers since the app has started. Watched to reload the user's data. */
export const accountChangeCount = ref(0)

/** Stores the user who has just signed in. Restarts the app if it belongs to another user. */
export function completeSignIn(user: UserInfo) {
  const needsRestart = !canUseApp(user.id)
  saveAccount(user)
  if (needsRestart) isRestarting.value = true
}

/**
 * Stores the account of the signed-in user. Its id may have changed, because the user has bound a phone number that
 * belongs to another account. Nothing of the previous account is then left on the device or in the open pages.
 */
export function saveAccount(user: UserInfo) {
  const token = user.token || getStorage('AUTH_TOKEN')
  // The previous user's session may have expired, in which case their data is still on the device.
  const previousUserId = getStorage('lastUser') || user.id
  if (!canUseApp(user.id) || String(previousUserId) !== String(user.id)) {
    // With a temporary account, the data on the device is what the user has entered before signing in.
    if (!(getStorage('userInfo') || undefined)?.isTmpAccount) removeUserData()
    // The page on which the user has bound the number closes itself.
    renewPages((page) => page.mayHaveUserData && page.route !== BIND_ROUTE)
  }
  // Sent with all further requests.
  if (token) setStorage('AUTH_TOKEN', token)
  setStorage('userInfo', user)
  setStorage('lastUser', user.id)
  setOwner(user.id, user.isTmpAccount)
  accountChangeCount.value++
}

export function updateUser(changes: Partial<UserInfo>) {
  const user = getStorage('userInfo')
  if (user) setStorage('userInfo', { ...user, ...changes })
}

export function signedInUserId() {
  const user = getStorage('userInfo')
  return user ? user.id : undefined
}

/** Whether a user is signed in. If not, opens the sign-in page, unless `noRedirect` is set. */
export async function isLogin(noRedirect = false): Promise<boolean | undefined> {
  if (signedInUserId()) return true
  return noRedirect ? false : redirectIndex()
}

/**
 * Like `isLogin`, but synchronous, and also true for a stored user without an id. Opens the sign-in page only if
 * `redirect` is set.
 */
export function isLogins(redirect = false): boolean {
  if (getStorage('userInfo')) return true
  if (redirect) redirectIndex()
  return false
}

/** Whether the user is signed in. Opens the sign-in page if not. */
export const requireSignIn = () => isLogins(true)
