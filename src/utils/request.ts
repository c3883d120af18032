/**
 * Requests that call back on success only, and under the same roof messages, storage, sign-in checks, texts and payment:
 * a door for whoever knows these names. The app itself asks with `call` and `callAloud` (kit/http), which also tell of a
 * failure, and imports everything else from the file in which it is written.
 */
import { ask, inform, type DialogOptions } from '@/kit/dialogs'
import { accessToken, call, upload, type Method } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { Behavior } from '@/types/behavior'
import type { DictEntry, DictType } from '@/types/catalogue'
import type { Endpoint, Fields } from '@/types/endpoint'
import { application_public, behavior_is, behavior_save } from '@/types/endpoints'
import { loadDictionary } from './dictionaries'

export { BehaviorCode, type Behavior } from '@/types/behavior'
export { header } from '@/kit/http'
export { loadIng, loadIng as load, msg } from '@/kit/notices'
export { env, publicSettings as public } from '@/kit/settings'
export { viewerId as isAuth, isLogin, isLogins, redirectIndex } from '@/kit/signIn'
export { getStorage, removeStorage, setStorage } from '@/kit/storage'
export { openMiniProgram } from '@/payment/openMiniProgram'
export { getLocation } from './device'
export {
  musicStyleText,
  musicTypeText,
  recordingLanguagesText,
  regionText,
  versionInfoText,
  versionInfoTexts,
} from '@/catalogue/entryTexts'
export { payAppOrder, payOrder, paySuccess } from './paymentCallbacks'
export { tab } from './tab'
export { excludeSpecial } from './texts'

export async function msgConfirmText(
  content: string,
  confirmText: string | undefined,
  onConfirm: () => void,
  onCancel?: () => void,
) {
  if (await ask({ content, confirmText })) onConfirm()
  else onCancel?.()
}
export const msgConfirm = (content: string, onConfirm: () => void, onCancel?: () => void) =>
  msgConfirmText(content, undefined, onConfirm, onCancel)

export function alertMsgs(content: string, confirmText: string | undefined, then?: () => void): false {
  void inform(content, confirmText).then(() => then?.())
  return false
}
export const alertMsg = (content: string, then?: () => void) => alertMsgs(content, undefined, then)

/** Fulfilled when the user confirms, rejected when not. */
export async function $showModal(options: DialogOptions = {}): Promise<void> {
  if (!(await ask({ title: undefined, ...options }))) throw new Error('cancelled')
}

export type OnSuccess<Answer> = (data: Answer | undefined) => void

const wrapper =
  (method: Method) =>
  <Answer, Sent extends object = Fields>(
    path: Endpoint<Answer, Sent>,
    fields?: NoInfer<Sent>,
    onSuccess?: OnSuccess<Answer>,
    showLoading = false,
  ) =>
    void call(method, path, fields, showLoading).then((outcome) => outcome.ok && onSuccess?.(outcome.data))

export const getRequest = wrapper('GET')
export const postRequest = wrapper('POST')
export const putRequest = wrapper('PUT')
export const putRequestJson = wrapper('PUT')
export const deleteRequest = wrapper('DELETE')
/** Despite its name it never shows the loading indicator. */
export const postRequestLoding = <Answer, Sent extends object = Fields>(
  path: Endpoint<Answer, Sent>,
  fields?: NoInfer<Sent>,
  onSuccess?: OnSuccess<Answer>,
) => postRequest(path, fields, onSuccess)

export const g = <Answer>(path: Endpoint<Answer>, onSuccess?: OnSuccess<Answer>, showLoading?: boolean) =>
  getRequest(path, {}, onSuccess, showLoading)
export const p = <Answer>(path: Endpoint<Answer>, onSuccess?: OnSuccess<Answer>, showLoading?: boolean) =>
  postRequest(path, {}, onSuccess, showLoading)

/** Only the companion mini program signs visitors in by itself, or reads the platform's address book: here they do nothing. */
export async function silenceLogin(_sharerId?: Id, _storeId?: Id) {}
export function scopeAddress(_onAddress: (address: never) => void) {}

/** Hands over the access token: at once when one is stored. */
export function getToken(onToken: (token: string) => void) {
  const stored = getStorage('AUTH_TOKEN')
  if (stored) onToken(stored)
  else void accessToken().then((token) => token && onToken(token))
}

export const uploadFile = <Answer>(path: Endpoint<Answer>, file: File, onSuccess: OnSuccess<Answer>) =>
  void upload(path, file).then((outcome) => outcome.ok && onSuccess(outcome.data))

export const getDictList = (dictType: DictType, then: OnSuccess<DictEntry[]>) =>
  void loadDictionary(dictType).then((outcome) => outcome.ok && then(outcome.data))

/** Whether the signed-in user has this record. */
export const getBehavior = (behavior: Behavior, then: OnSuccess<boolean>) => getRequest(behavior_is, behavior, then)
/** Makes the record; likes and follows are taken back by the same call. */
export const saveBehavior = (behavior: Behavior, then?: OnSuccess<null>) => postRequest(behavior_save, behavior, then)

/** Reaches the public behaviour service through the server, by the service's own address. */
export const publicRequest = (uri: string, body: Record<string, unknown>, then?: OnSuccess<unknown>) =>
  postRequest(application_public, { uri, code: 'sys.behavior.service', body }, then)
