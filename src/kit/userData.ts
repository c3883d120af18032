import { getCurrentInstance, inject, watch } from 'vue'
import type { Id } from '@/types/account'
import type { Outcome } from './http'
import { onShow } from './lifecycle'
import { pageInjectionKey, usePage } from './pages'
import { signedInUserId, accountChangeCount, redirectIndex, suppressSignInPage } from './signIn'

/**
 * Runs `reload` if the signed-in user has changed since the last request. Checks this when the page becomes active and
 * after each sign-in.
 */
export function reloadOnUserChange(reload: () => unknown) {
  let hasRequested = false
  let lastUserId: Id | undefined
  async function reloadIfChanged() {
    // The page's own `onShow` handlers run first, as they may already reload the data.
    await Promise.resolve()
    if (!hasRequested || lastUserId === signedInUserId()) return
    // Without a user, the server may refuse the request. This must not open the sign-in page.
    if (!signedInUserId()) suppressSignInPage()
    reload()
  }
  if (getCurrentInstance() && inject(pageInjectionKey, undefined)) {
    const { isActive } = usePage()
    onShow(reloadIfChanged)
    // For a sign-in that finishes after the user has already returned to this page.
    watch(accountChangeCount, () => isActive.value && reloadIfChanged())
  }
  return {
    /** To be called with each request: remembers the user whose data is requested. */
    rememberUser() {
      hasRequested = true
      lastUserId = signedInUserId()
    },
    /**
     * To be called when the server responds that the session has expired: even the same user's sign-in then reloads.
     */
    forgetUser: () => void (lastUserId = undefined),
  }
}

/**
 * Sends a request with the id of the signed-in user. If nobody is signed in, opens the sign-in page instead: without an
 * id, the server would return the data of all users.
 */
export async function loadUserData<Data>(sendRequest: (userId: Id) => Promise<Outcome<Data>>): Promise<Outcome<Data>> {
  const userId = signedInUserId()
  if (userId !== undefined) return sendRequest(userId)
  redirectIndex()
  return { ok: false, reason: 'signed-out' }
}
