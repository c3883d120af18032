/**
 * Ties the running app to one user, so that nothing its pages show or its modules remember reaches the next user of the
 * device. When another user signs in, here or in another browser tab, or the user signs out, `isRestarting` becomes
 * true. The app then shows no page (App.vue), sends no requests (kit/http) and stores nothing (kit/storage) until it
 * has reloaded on the same page (kit/addressBar). Until then its pages are hidden rather than unmounted, because some
 * show a message on unmount.
 */
import { shallowRef, watch } from 'vue'
import type { Id } from '@/types/account'
import { setStorageClosed, getStorage } from './storage'

export const isRestarting = shallowRef(false)
watch(isRestarting, setStorageClosed, { flush: 'sync' })

const signedInUserId = () => (getStorage('userInfo') || undefined)?.id

/** Undefined until somebody signs in. An anonymous visitor who signs in therefore continues without a restart. */
let ownerId = signedInUserId()
export const setOwner = (userId?: Id) => void (ownerId = userId)
export const isCurrentOwner = (userId: Id) => !ownerId || String(userId) === String(ownerId)

/**
 * Returns whether the app's owner is still the signed-in user of the device, and starts the restart if another user has
 * signed in. Reads the storage each time, as another browser tab may just have changed it.
 */
export function checkOwner(): boolean {
  const userId = signedInUserId()
  if (userId && !isCurrentOwner(userId)) isRestarting.value = true
  return !isRestarting.value
}

// Another browser tab has changed the user of the device, or signed them out.
addEventListener('storage', ({ key, oldValue, newValue }) => {
  if (!key?.endsWith('lastUser')) return
  const userId = getStorage('lastUser')
  // If another user signs in, the storage is cleared first, so the old value is empty. An id that directly replaces the
  // owner's belongs to the same person, who got a new id by binding a phone number.
  const hasOnlyNewId = oldValue !== null && newValue !== null && isCurrentOwner(JSON.parse(oldValue) as Id)
  if (!isCurrentOwner(userId) && !hasOnlyNewId) isRestarting.value = true
  else if (userId) setOwner(userId)
})
