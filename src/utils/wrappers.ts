/** The named ways to ask the server. They call back on success only; the user has been told of a failure by then. */
import { accessToken, call, upload, type Fields, type Method } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import type { Endpoint } from '@/types/endpoint'

export type OnSuccess<Answer> = (data: Answer) => void

const wrapper =
  (method: Method) =>
  <Answer>(path: Endpoint<Answer>, fields?: Fields, onSuccess?: OnSuccess<Answer>, showLoading = false) =>
    void call(method, path, fields, showLoading).then((outcome) => outcome.ok && onSuccess?.(outcome.data))

export const getRequest = wrapper('GET')
export const postRequest = wrapper('POST')
export const putRequest = wrapper('PUT')
export const putRequestJson = wrapper('PUT')
export const deleteRequest = wrapper('DELETE')
/** Despite its name it never shows the loading indicator. */
export const postRequestLoding = <Answer>(path: Endpoint<Answer>, fields?: Fields, onSuccess?: OnSuccess<Answer>) =>
  postRequest(path, fields, onSuccess)

export const g = <Answer>(path: Endpoint<Answer>, onSuccess?: OnSuccess<Answer>, showLoading?: boolean) =>
  getRequest(path, {}, onSuccess, showLoading)
export const p = <Answer>(path: Endpoint<Answer>, onSuccess?: OnSuccess<Answer>, showLoading?: boolean) =>
  postRequest(path, {}, onSuccess, showLoading)

/** Hands over the access token: at once when one is stored. */
export function getToken(onToken: (token: string) => void) {
  const stored = getStorage('AUTH_TOKEN')
  if (stored) onToken(stored)
  else void accessToken().then((token) => token && onToken(token))
}

export const uploadFile = <Answer>(path: Endpoint<Answer>, file: File, onSuccess: OnSuccess<Answer>) =>
  void upload(path, file).then((outcome) => outcome.ok && onSuccess(outcome.data))
