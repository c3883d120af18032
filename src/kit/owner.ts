/**
 * The running app is its user's, with all that its pages show and its modules remember. When somebody else signs in, here or in
 * another tab, or its user signs out, it is over: it shows nothing more (App.vue), sends nothing (kit/http) and keeps nothing on
 * the device, until it starts anew where its user was (kit/addressBar). Its pages are hidden, not closed, as some have last words.
 */
import { shallowRef, watch } from 'vue'
import type { Id } from '@/types/account'
import { closeStorage, getStorage } from './storage'

export const isOver = shallowRef(false)
watch(isOver, closeStorage, { flush: 'sync' })

const signedIn = () => (getStorage('userInfo') || undefined)?.id

/** Nobody, as long as only visitors have used the app: what they have begun goes on when they sign in. */
let owner = signedIn()
export const setOwner = (user?: Id) => void (owner = user)
export const isOurs = (user: Id) => !owner || String(user) === String(owner)

/** Whether what the app sends still goes out in the name of its user. Of another tab it may not have heard yet. */
export function isStillOurs(): boolean {
  const user = signedIn()
  if (user && !isOurs(user)) isOver.value = true
  return !isOver.value
}

// Another tab tells who uses the device from now on; after a sign-out nobody does.
addEventListener('storage', ({ key }) => {
  if (!key?.endsWith('lastUser')) return
  const user = getStorage('lastUser')
  if (!isOurs(user)) isOver.value = true
  else if (user) setOwner(user)
})
