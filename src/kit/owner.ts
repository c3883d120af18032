/**
 * Ties the running app to one user, its owner, so that no data in its pages or modules reaches the next user of the
 * device. When the owner signs out or another user signs in, the app restarts on the same page.
 */
import { shallowRef, watch } from 'vue'
import type { Id } from '@/types/account'
import { setStorageReadOnly, getStorage } from './storage'

/**
 * True from the change of user until the app has reloaded (kit/addressBar). Meanwhile the app hides its pages, stores
 * nothing and sends nothing for the previous user.
 */
export const isRestarting = shallowRef(false)
watch(isRestarting, setStorageReadOnly, { flush: 'sync' })

const signedInUserId = () => (getStorage('userInfo') || undefined)?.id

/** Id of the user to whom the running app belongs. Undefined until a user signs in. */
let ownerId = signedInUserId()
export const setOwner = (userId?: Id) => void (ownerId = userId)
/** Whether a user can sign in without a restart: the owner or, while there is none, any user. */
export const canUseApp = (userId: Id) => !ownerId || String(userId) === String(ownerId)

/**
 * Starts the restart if another user has signed in, perhaps in another browser tab. Returns whether the app is
 * restarting.
 */
export function restartIfUserChanged(): boolean {
  const userId = signedInUserId()
  if (userId && !canUseApp(userId)) isRestarting.value = true
  return isRestarting.value
}

// Another browser tab has changed the user of the device, or signed them out.
addEventListener('storage', ({ key, oldValue }) => {
  if (!key?.endsWith('lastUser')) return
  const userId = getStorage('lastUser')
  // A temporary account doesn't own the app, but this tab may already contain its user's data.
  if (oldValue !== null || !canUseApp(userId)) isRestarting.value = true
  else if (userId) setOwner(userId)
})
