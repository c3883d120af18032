/**
 * Request functions that call back on success only, and re-exports of messages, storage, sign-in checks, texts and
 * payment. Facade for external callers: code of the app uses `call` and `callOrNotify` (kit/http), which also report
 * failures, and imports everything else from its own module.
 */
import { showConfirm, showAlert, type DialogOptions } from '@/kit/dialogs'
import { getAccessToken, call, upload, type Method } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { Behavior } from '@/types/behavior'
import type { DictEntry, DictType } from '@/types/catalogue'
import type { Endpoint, UntypedFields } from '@/types/endpoint'
import { application_public, behavior_is, behavior_save } from '@/types/endpoints'
import { loadDictionary } from './dictionaries'

export { BehaviorCode, type Behavior } from '@/types/behavior'
export { header } from '@/kit/http'
export { loadIng, loadIng as load, msg } from '@/kit/toasts'
export { env, publicSettings as public } from '@/kit/settings'
export { signedInUserId as isAuth, isLogin, isLogins, redirectIndex } from '@/kit/signIn'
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
  if (await showConfirm({ content, confirmText })) onConfirm()
  else onCancel?.()
}
export const msgConfirm = (content: string, onConfirm: () => void, onCancel?: () => void) =>
  msgConfirmText(content, undefined, onConfirm, onCancel)

/** Returns false, so that the check of a form can end with `return alertMsgs(…)`. */
export function alertMsgs(content: string, confirmText: string | undefined, then?: () => void): false {
  void showAlert(content, confirmText).then(() => then?.())
  return false
}
export const alertMsg = (content: string, then?: () => void) => alertMsgs(content, undefined, then)

/** Resolves if the user confirms, rejects if not. The dialog has no title unless the options contain one. */
export async function $showModal(options: DialogOptions = {}): Promise<void> {
  if (!(await showConfirm({ title: undefined, ...options }))) throw new Error('cancelled')
}

export type OnSuccess<Data> = (data: Data | undefined) => void

const createRequestFunction =
  (method: Method) =>
  <Data, RequestFields extends object = UntypedFields>(
    path: Endpoint<Data, RequestFields>,
    fields?: NoInfer<RequestFields>,
    onSuccess?: OnSuccess<Data>,
    showLoading = false,
  ) =>
    void call(method, path, fields, { showLoading }).then((outcome) => outcome.ok && onSuccess?.(outcome.data))

export const getRequest = createRequestFunction('GET')
export const postRequest = createRequestFunction('POST')
export const putRequest = createRequestFunction('PUT')
/** The same as `putRequest`: the path determines whether the fields are sent as JSON. */
export const putRequestJson = createRequestFunction('PUT')
export const deleteRequest = createRequestFunction('DELETE')
/** Despite its name, it never shows the loading indicator. */
export const postRequestLoding = <Data, RequestFields extends object = UntypedFields>(
  path: Endpoint<Data, RequestFields>,
  fields?: NoInfer<RequestFields>,
  onSuccess?: OnSuccess<Data>,
) => postRequest(path, fields, onSuccess)

export const g = <Data>(path: Endpoint<Data>, onSuccess?: OnSuccess<Data>, showLoading?: boolean) =>
  getRequest(path, {}, onSuccess, showLoading)
export const p = <Data>(path: Endpoint<Data>, onSuccess?: OnSuccess<Data>, showLoading?: boolean) =>
  postRequest(path, {}, onSuccess, showLoading)

/** Does nothing: automatic sign-in is only available in the companion mini program. */
export async function silenceLogin(_sharerId?: Id, _storeId?: Id) {}
/** Does nothing: WeChat's address book is only available in the companion mini program. */
export function scopeAddress(_onAddress: (address: never) => void) {}

/** Calls back with the access token; requests an anonymous one if none is stored. */
export function getToken(onToken: (token: string) => void) {
  const stored = getStorage('AUTH_TOKEN')
  if (stored) onToken(stored)
  else void getAccessToken().then((token) => token && onToken(token))
}

export const uploadFile = <Data>(path: Endpoint<Data>, file: File, onSuccess: OnSuccess<Data>) =>
  void upload(path, file).then((outcome) => outcome.ok && onSuccess(outcome.data))

export const getDictList = (dictType: DictType, then: OnSuccess<DictEntry[]>) =>
  void loadDictionary(dictType).then((outcome) => outcome.ok && then(outcome.data))

/** Calls back with whether the signed-in user has a behaviour record, e.g. a like or a follow. */
export const getBehavior = (behavior: Behavior, then: OnSuccess<boolean>) => getRequest(behavior_is, behavior, then)
/** Saves a behaviour record. For likes, follows and collections, the second call removes it. */
export const saveBehavior = (behavior: Behavior, then?: OnSuccess<null>) => postRequest(behavior_save, behavior, then)

/** Calls the public behaviour service through the server; `uri` is the path within that service. */
export const publicRequest = (uri: string, body: Record<string, unknown>, then?: OnSuccess<unknown>) =>
  postRequest(application_public, { uri, code: 'sys.behavior.service', body }, then)
