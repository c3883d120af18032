/** Who is signed in, and the road to the sign-in page. */
import { ref } from 'vue'
import type { UserInfo } from '@/types/account'
import { isOurs, isAppOver, setOwner } from './owner'
import { front, openPage, type Page } from './pages'
import { forgetUser, getStorage, setStorage } from './storage'

export const SIGN_IN = 'pages/applogin/index'

/**
 * Pages that have led to the sign-in page, and on which nobody has tapped since. What a page asks by itself leads there once,
 * or who declines would come back to it for ever; what the user taps leads there each time.
 */
const led = new WeakSet<Page>()
const forget = () => void (front.value && led.delete(front.value))
for (const act of ['click', 'submit']) document.addEventListener(act, forget, { capture: true })

/** Until the next tap nothing leads from the page in front to the sign-in page. */
export const stayHere = () => void (front.value && led.add(front.value))

/** Opens the sign-in page on top of the page that needs a user; signing in comes back to it. */
export function redirectIndex(suffix = ''): false | undefined {
  const page = front.value
  if (page && led.has(page)) return false
  stayHere()
  const route = page?.route
  if (route) setStorage('REDIRECT_URL', `/${route}`)
  if (route === SIGN_IN) return undefined
  openPage(SIGN_IN + suffix)
  return false
}

/** How often somebody has signed in: pages in front may be told more than before. */
export const signIns = ref(0)

/** Keeps the user who has just signed in. What somebody else has left on the device goes, and their running app ends. */
export function keepUser(user: UserInfo) {
  const token = user.token || getStorage('AUTH_TOKEN')
  const goesOn = isOurs(user.id)
  // The server may have ended the sign-in of somebody who hasn't come back.
  const before = getStorage('lastUser') || user.id
  if (!goesOn || String(before) !== String(user.id)) forgetUser()
  keepAccount({ ...user, token })
  if (!goesOn) isAppOver.value = true
}

/** Keeps the record of the same person after a change of their account: a bound number may have brought them another id. */
export function keepAccount(user: UserInfo) {
  const token = user.token || getStorage('AUTH_TOKEN')
  // From now on requests carry the token that came along, if any.
  if (token) setStorage('AUTH_TOKEN', token)
  setStorage('userInfo', user)
  setStorage('lastUser', user.id)
  setOwner(user.id)
  signIns.value++
}

/** Brings the kept record up to date after the signed-in user has changed something. */
export function changeUser(changes: Partial<UserInfo>) {
  const user = getStorage('userInfo')
  if (user) setStorage('userInfo', { ...user, ...changes })
}

/** The signed-in user's id, or nothing. Never opens the sign-in page. */
export function viewerId() {
  const user = getStorage('userInfo')
  return user ? user.id : undefined
}

/** Whether somebody is signed in; otherwise opens the sign-in page, unless told not to. */
export async function isLogin(noRedirect = false): Promise<boolean | undefined> {
  if (viewerId()) return true
  return noRedirect ? false : redirectIndex()
}

/** The check that answers at once: whether a user record is stored. */
export function isLogins(redirect = false): boolean {
  if (getStorage('userInfo')) return true
  if (redirect) redirectIndex()
  return false
}
