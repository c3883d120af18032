/**
 * The door through which pages import what all of them need: requests, what the device keeps, messages, sign-in checks,
 * dictionaries, payment. Each part lies in a file of its own; those files import each other directly, never from here.
 */
export { $showModal, alertMsg, alertMsgs, msgConfirm, msgConfirmText } from '@/kit/dialogs'
export { header } from '@/kit/http'
export { loadIng, loadIng as load, msg } from '@/kit/notices'
export { env, publicSettings as public } from '@/kit/settings'
export { isAuth, isLogin, isLogins, redirectIndex } from '@/kit/signIn'
export { getStorage, removeStorage, setStorage } from '@/kit/storage'
export { getLocation } from './device'
export {
  musicStyleText,
  musicTypeText,
  recordingLanguagesText,
  regionText,
  versionInfoText,
  versionInfoTexts,
} from './entryTexts'
export { scopeAddress, silenceLogin } from './miniProgram'
export { openMiniProgram, payAppOrder, payOrder, paySuccess } from './payment'
export * from './sharedRequests'
export { tab } from './tab'
export { excludeSpecial } from './texts'
export * from './wrappers'
