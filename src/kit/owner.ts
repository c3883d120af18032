/**
 * The running app is its user's, with all that its pages show and its modules remember. When somebody else signs in, here or in
 * another tab, or its user signs out, it is over: it shows nothing more (App.vue), sends nothing (kit/http) and keeps nothing on
 * the device, until it starts anew where its user was (kit/addressBar). Until then its pages are only hidden: some say something
 * as they close.
 */
import { shallowRef, watch } from 'vue'
import type { Id } from '@/types/account'
import { closeStorage, getStorage } from './storage'

export const isAppOver = shallowRef(false)
watch(isAppOver, closeStorage, { flush: 'sync' })

const signedIn = () => (getStorage('userInfo') || undefined)?.id

/** Nobody, as long as only visitors have used the app: what they have begun goes on when they sign in. */
let owner = signedIn()
export const setOwner = (user?: Id) => void (owner = user)
export const isOurs = (user: Id) => !owner || String(user) === String(owner)

/** Whether the device still belongs to the app's user. It looks, as another tab may have changed that a moment ago. */
export function isStillOurs(): boolean {
  const user = signedIn()
  if (user && !isOurs(user)) isAppOver.value = true
  return !isAppOver.value
}

// Another tab tells who uses the device from now on; after a sign-out nobody does.
addEventListener('storage', ({ key, oldValue, newValue }) => {
  if (!key?.endsWith('lastUser')) return
  const user = getStorage('lastUser')
  // Who comes after somebody else finds the device empty. An id in the place of ours is our user's, who has bound a number.
  const isRenamed = oldValue !== null && newValue !== null && isOurs(JSON.parse(oldValue) as Id)
  if (!isOurs(user) && !isRenamed) isAppOver.value = true
  else if (user) setOwner(user)
})
