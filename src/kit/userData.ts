import { getCurrentInstance, inject, watch } from 'vue'
import type { Id } from '@/types/account'
import type { Outcome } from './http'
import { onShow } from './lifecycle'
import { pageInjectionKey, usePage } from './pages'
import { signedInUserId, signInCount, suppressSignInPage } from './signIn'

/**
 * Runs `reload` if another user is signed in than at the last request, so that a page doesn't keep showing the data of
 * the previous user. Checks this when the page becomes active and after each sign-in.
 */
export function reloadOnUserChange(reload: () => unknown) {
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
    // The user may have left the sign-in page before the response to the sign-in arrives.
    watch(signInCount, () => isActive.value && reloadIfChanged())
  }
  return {
    /** To be called with each request: remembers the user whose data is requested. */
    rememberUser() {
      hasRequested = true
      lastUserId = signedInUserId()
    },
    /** To be called when the server responds that the session has expired: even the same user's sign-in then reloads. */
    forgetUser: () => void (lastUserId = undefined),
  }
}

/**
 * Loads data of the signed-in user by their id. Sends nothing while nobody is signed in: empty fields are left out of
 * requests, and without an id the server would return the data of all users.
 */
export async function loadUserData<Data>(loadOf: (userId: Id) => Promise<Outcome<Data>>): Promise<Outcome<Data>> {
  const userId = signedInUserId()
  return userId === undefined ? { ok: false, reason: 'signed-out' } : loadOf(userId)
}
