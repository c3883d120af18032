import { getCurrentInstance, inject } from 'vue'
import type { Id } from '@/types/account'
import { onShow } from './lifecycle'
import { currentPage } from './pages'
import { isAuth, stayHere } from './signIn'

/**
 * What the server answers may depend on who asks. When the page comes to the front for somebody else than the one for whom
 * it has asked last, it asks anew. The function given back notes who asks; call it with each question.
 */
export function forEachViewer(ask: () => unknown): () => void {
  let asked = false
  let viewer: Id | undefined
  if (getCurrentInstance() && inject(currentPage, undefined))
    onShow(async () => {
      // What the page asks by itself when it shows comes first.
      await Promise.resolve()
      if (!asked || viewer === isAuth()) return
      // After a sign-out some of it can't be had any more. That is no reason to sign in again.
      if (!isAuth()) stayHere()
      ask()
    })
  return () => {
    asked = true
    viewer = isAuth()
  }
}
