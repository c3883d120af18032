/** The signed-in user, and the redirect to the sign-in page. */
import { ref } from 'vue'
import type { UserInfo } from '@/types/account'
import { canUseApp, isRestarting, setOwner } from './owner'
import { activePage, openPage, type Page } from './pages'
import { removeUserData, getStorage, setStorage } from './storage'

export const SIGN_IN_ROUTE = 'pages/applogin/index'

/**
 * Pages that have opened the sign-in page and on which the user hasn't tapped since. These don't open it again:
 * otherwise a user who declines to sign in would be sent back there by each request that the page sends by itself.
 */
const redirectedPages = new WeakSet<Page>()
const allowRedirect = () => void (activePage.value && redirectedPages.delete(activePage.value))
for (const act of ['click', 'submit']) document.addEventListener(act, allowRedirect, { capture: true })

/** Keeps the active page from opening the sign-in page until the next tap. */
export const suppressSignInPage = () => void (activePage.value && redirectedPages.add(activePage.value))

/**
 * Opens the sign-in page on top of the active page, to which the user returns after signing in. Does nothing if that
 * page has already opened it and the user hasn't tapped since.
 */
export function redirectIndex(suffix = ''): false | undefined {
  const page = activePage.value
  if (page && redirectedPages.has(page)) return false
  suppressSignInPage()
  const route = page?.route
  if (route) setStorage('REDIRECT_URL', `/${route}`)
  if (route === SIGN_IN_ROUTE) return undefined
  openPage(SIGN_IN_ROUTE + suffix)
  return false
}

/** Number of sign-ins since the start. Pages watch it to reload data that depends on the user. */
export const signInCount = ref(0)

/**
 * Stores the user who has just signed in. If another user was signed in before, deletes what they have left on the
 * device and ends their running app.
 */
export function completeSignIn(user: UserInfo) {
  const token = user.token || getStorage('AUTH_TOKEN')
  const needsRestart = !canUseApp(user.id)
  // The previous user's sign-in may have expired, in which case their data is still on the device.
  const previousUserId = getStorage('lastUser') || user.id
  if (needsRestart || String(previousUserId) !== String(user.id)) removeUserData()
  saveAccount({ ...user, token })
  if (needsRestart) isRestarting.value = true
}

/**
 * Stores the account of the signed-in user after a change. Its id may be new, as when the user binds a phone number.
 */
export function saveAccount(user: UserInfo) {
  const token = user.token || getStorage('AUTH_TOKEN')
  // Sent with all further requests.
  if (token) setStorage('AUTH_TOKEN', token)
  setStorage('userInfo', user)
  setStorage('lastUser', user.id)
  setOwner(user.id)
  signInCount.value++
}

/** Updates the stored user record after the signed-in user has changed their profile. */
export function updateUser(changes: Partial<UserInfo>) {
  const user = getStorage('userInfo')
  if (user) setStorage('userInfo', { ...user, ...changes })
}

/** Returns the id of the signed-in user, or undefined. Never opens the sign-in page. */
export function signedInUserId() {
  const user = getStorage('userInfo')
  return user ? user.id : undefined
}

/** Checks whether a user is signed in. If not, opens the sign-in page, unless `noRedirect` is set. */
export async function isLogin(noRedirect = false): Promise<boolean | undefined> {
  if (signedInUserId()) return true
  return noRedirect ? false : redirectIndex()
}

/** Synchronous check whether a user record is stored. If not, opens the sign-in page only with `redirect`. */
export function isLogins(redirect = false): boolean {
  if (getStorage('userInfo')) return true
  if (redirect) redirectIndex()
  return false
}
