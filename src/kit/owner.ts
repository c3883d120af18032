/**
 * Ties the running app to one user, its owner, so that no data in its pages or modules reaches the next user of the
 * device. When the owner signs out or another user signs in, the app restarts on the same page.
 */
import { shallowRef, watch } from 'vue'
import type { Id } from '@/types/account'
import { setStorageReadOnly, getStorage } from './storage'

/**
 * True from the change of user until the app has reloaded (kit/addressBar). Meanwhile the app shows nothing, stores
 * nothing and sends nothing for the previous user.
 */
export const isRestarting = shallowRef(false)
watch(isRestarting, setStorageReadOnly, { flush: 'sync' })
watch(isRestarting, (isRestartingNow) => void (document.body.hidden = isRestartingNow), { flush: 'sync' })

const signedInUserId = () => (getStorage('userInfo') || undefined)?.id

/** Id of the user to whom the running app belongs. Undefined until a user signs in. */
let ownerId = signedInUserId()
/** The owner has a temporary account, and continues with the account of the phone number that they bind. */
let isTemporaryOwner = false
export function setOwner(userId?: Id, isTemporary = false) {
  ownerId = userId
  isTemporaryOwner = isTemporary
}
const isOwner = (userId: Id) => !ownerId || String(userId) === String(ownerId)
/** Whether a user can sign in without a restart: the owner or, while there is none or a temporary one, any user. */
export const canUseApp = (userId: Id) => isTemporaryOwner || isOwner(userId)

/** Starts the restart if another user has signed in in another browser tab. Returns whether the app is restarting. */
export function restartIfUserChanged(): boolean {
  const userId = signedInUserId()
  if (userId && !isOwner(userId)) isRestarting.value = true
  return isRestarting.value
}

// Another browser tab has changed the user of the device, or signed them out.
addEventListener('storage', ({ key }) => {
  // `lastUser` stays the same if the user signs in again after their session has expired.
  if (key?.endsWith('userInfo') && !ownerId) setOwner(signedInUserId())
  if (!key?.endsWith('lastUser')) return
  const userId = getStorage('lastUser')
  if (!isOwner(userId)) isRestarting.value = true
  else if (userId) setOwner(userId)
})

// Safari sends no storage events to a page that it keeps for back navigation.
addEventListener('pageshow', ({ persisted }) => {
  if (!persisted) return
  // The user has left the page while it was restarting.
  if (isRestarting.value) return location.reload()
  if (!ownerId) setOwner(signedInUserId())
  if (!isOwner(getStorage('lastUser'))) isRestarting.value = true
})
