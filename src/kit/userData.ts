import { getCurrentInstance, inject, watch } from 'vue'
import type { Id } from '@/types/account'
import type { Outcome } from './http'
import { onShow } from './lifecycle'
import { pageInjectionKey, usePage } from './pages'
import { signedInUserId, signInCount, suppressSignInPage } from './signIn'

/**
 * Reloads data that depends on the user. When the page becomes active and another user is signed in than at the last
 * request, `reload` runs again; without this the page would keep showing the data of the previous user. Call the returned
 * function with each request, to record the current user, and with `false` if the server responds that nobody is signed
 * in: then every sign-in causes a reload, even that of the same user.
 */
export function reloadOnUserChange(reload: () => unknown): (isSignedIn?: boolean) => void {
  let hasRequested = false
  let lastUserId: Id | undefined
  async function reloadIfChanged() {
    // The page's own `onShow` handlers run first, as they may already reload the data.
    await Promise.resolve()
    if (!hasRequested || lastUserId === signedInUserId()) return
    // After a sign-out the server refuses some of the data, which must not open the sign-in page.
    if (!signedInUserId()) suppressSignInPage()
    reload()
  }
  if (getCurrentInstance() && inject(pageInjectionKey, undefined)) {
    const { isActive } = usePage()
    onShow(reloadIfChanged)
    // The response to a sign-in may arrive when the user has already left the sign-in page.
    watch(signInCount, () => isActive.value && reloadIfChanged())
  }
  return (isSignedIn = true) => {
    hasRequested = true
    lastUserId = isSignedIn ? signedInUserId() : undefined
  }
}

/**
 * Loads data of the signed-in user by their id, and sends nothing while nobody is signed in. Without an id the server
 * would return the data of all users, because empty fields are left out of requests.
 */
export async function loadUserData<Data>(loadOf: (userId: Id) => Promise<Outcome<Data>>): Promise<Outcome<Data>> {
  const userId = signedInUserId()
  return userId === undefined ? { ok: false, reason: 'signed-out' } : loadOf(userId)
}
