import { getCurrentInstance, inject, watch } from 'vue'
import type { Id } from '@/types/account'
import type { Outcome } from './http'
import { onShow } from './lifecycle'
import { currentPage, usePage } from './pages'
import { viewerId, signIns, stayHere } from './signIn'

/**
 * What the server answers may depend on who asks. When the page comes to the front for somebody else than the one for whom
 * it has asked last, it asks anew. The function given back notes who asks; call it with each question, and with `false`
 * when the server has answered that nobody is signed in: whoever signs in then is somebody else, also the same user.
 */
export function forEachViewer(ask: () => unknown): (isSignedIn?: boolean) => void {
  let asked = false
  let viewer: Id | undefined
  async function look() {
    // What the page asks by itself when it shows comes first.
    await Promise.resolve()
    if (!asked || viewer === viewerId()) return
    // After a sign-out some of it can't be had any more. That is no reason to sign in again.
    if (!viewerId()) stayHere()
    ask()
  }
  if (getCurrentInstance() && inject(currentPage, undefined)) {
    const { isFront } = usePage()
    onShow(look)
    // The answer to a sign-in may come when the user has gone back from there already.
    watch(signIns, () => isFront.value && look())
  }
  return (isSignedIn = true) => {
    asked = true
    viewer = isSignedIn ? viewerId() : undefined
  }
}

/**
 * Asks for what is the user's own, by their id. A request without one would bring everybody's, as what is absent doesn't go
 * out: so nothing is asked while nobody is signed in.
 */
export async function loadOwn<Answer>(load: (user: Id) => Promise<Outcome<Answer>>): Promise<Outcome<Answer>> {
  const user = viewerId()
  return user === undefined ? { ok: false, why: 'signed-out' } : load(user)
}
