/**
 * The door through which pages import what all of them need: requests, what the device keeps, messages, sign-in checks,
 * dictionaries. Each part lies in a file of its own; those files import each other directly, never from here.
 */
export { $showModal, alertMsg, alertMsgs, msgConfirm, msgConfirmText } from '@/kit/dialogs'
export { header } from '@/kit/http'
export { loadIng, loadIng as load, msg } from '@/kit/notices'
export { env, publicSettings as public } from '@/kit/settings'
export { isAuth, isLogin, isLogins, redirectIndex } from '@/kit/signIn'
export { getStorage, removeStorage, setStorage } from '@/kit/storage'
export { musicStyleText, musicTypeText, recordingLanguagesText, regionText, versionInfoText, versionInfoTexts } from './entryTexts'
export * from './sharedRequests'
export * from './wrappers'
