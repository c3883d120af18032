import { computed, onScopeDispose, reactive, ref, watch, type Ref } from 'vue'
import { upload } from '@/kit/http'
import { loadIng, msg, waitForToastToClose } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { phone } from '@/kit/phone/services'
import type { SubmitContext } from '@/sending/submit'
import { upload_file } from '@/types/endpoints'
import { checkAndroidAppPermission, PermissionPurpose } from '@/utils/device'
import { preparePhoto } from './preparePhoto'

/** Lets the user choose up to `max` pictures. Returns an empty list if the user cancels or denies access. */
export async function choosePictures(max: number): Promise<File[]> {
  return (await checkAndroidAppPermission(PermissionPurpose.pictures)) ? phone.choosePictures(max) : []
}

/**
 * Uploads a picture and returns its URL, or undefined after showing an error message. `maxSideLength`, in pixels, is
 * for pictures that are only shown small.
 */
export async function uploadPicture(file: File, maxSideLength?: number): Promise<string | undefined> {
  const picture = await preparePhoto(file, maxSideLength)
  if (!picture) return void msg('图片无法读取，请换一张')
  const response = await upload(upload_file, picture)
  if (response.ok && response.data?.src) return response.data.src
  if (response.ok || response.reason === 'no-response') msg('网络异常，图片未上传，请重新添加')
  return undefined
}

/** Tracks the uploads of a form, so that it isn't submitted without the pictures that the user has chosen. */
export function useUploads(isUploading: () => boolean) {
  let failureCount = 0
  /** While the message about a failed upload is visible, submitting is blocked: the user may not have read it yet. */
  let isErrorVisible = false
  function reportFailure() {
    failureCount++
    isErrorVisible = true
    void waitForToastToClose().then(() => (isErrorVisible = false))
  }
  /**
   * Waits for running uploads. Returns false if one fails or has just failed, or if the user cancels the submission.
   */
  async function waitForUploads({ waitUntil }: SubmitContext): Promise<boolean> {
    const previousFailureCount = failureCount
    if (isErrorVisible && !isUploading()) return false
    return (await waitUntil(() => !isUploading())) && failureCount === previousFailureCount
  }
  // Leaving the page discards the form: cancel a submission that is still waiting for uploads.
  onScopeDispose(() => {
    if (!isUploading()) return
    reportFailure()
    msg('文件已暂停上传')
  })
  return { reportFailure, waitForUploads }
}

interface PictureOptions {
  /** Without this message, no loading indicator is shown. */
  loadingMessage?: string
  successMessage?: string
}

/** Single picture of a form, such as a cover or an avatar. The old picture stays until the new one is uploaded. */
export function usePicture(url: Ref<string | undefined>, { loadingMessage, successMessage }: PictureOptions = {}) {
  const isUploading = ref(false)
  const { reportFailure, waitForUploads } = useUploads(() => isUploading.value)

  const uploadAndSet = oneAtATime(async (file: File) => {
    isUploading.value = true
    const hideLoading = loadingMessage ? loadIng(loadingMessage) : undefined
    const uploadedUrl = await uploadPicture(file)
    hideLoading?.()
    if (uploadedUrl) {
      url.value = uploadedUrl
      msg(successMessage)
    } else reportFailure()
    isUploading.value = false
  })
  /**
   * Not wrapped in `oneAtATime`: older phones don't report when the user closes the album without choosing a picture,
   * so the call may never end.
   */
  async function choose() {
    const [file] = isUploading.value ? [] : await choosePictures(1)
    if (file) await uploadAndSet(file)
  }
  return reactive({ url, isUploading, choose, waitForUploads })
}
export type FormPicture = ReturnType<typeof usePicture>

interface PictureItem {
  readonly key: number
  /** Object URL of the chosen file, which needs no download. For stored pictures, their URL on the server. */
  readonly thumbnailUrl: string
  /** URL on the server; undefined during the upload. */
  url?: string
}

interface PicturesOptions {
  /** Maximum number of pictures per selection, even if the total then exceeds `max`. */
  maxPerSelection?: number
  /** In pixels; see `uploadPicture`. */
  maxSideLength?: number
  /** Shown when all pictures of a selection are uploaded. */
  successMessage?: string
}

let lastKey = 0

/** Picture list of a form. Rendered by PictureAdder.vue. */
export function usePictures(max: number, { maxPerSelection, maxSideLength, successMessage }: PicturesOptions = {}) {
  const list = ref<PictureItem[]>([])
  const remainingCount = computed(() => max - list.value.length)
  const isUploading = computed(() => list.value.some((it) => !it.url))
  const uploads = useUploads(() => isUploading.value)

  function remove(picture: PictureItem) {
    list.value = list.value.filter((it) => it.key !== picture.key)
    URL.revokeObjectURL(picture.thumbnailUrl)
  }

  /** Returns whether the picture was uploaded and not removed meanwhile. */
  async function uploadAndAdd(file: File): Promise<boolean> {
    const picture = reactive<PictureItem>({ key: ++lastKey, thumbnailUrl: URL.createObjectURL(file) })
    list.value.push(picture)
    picture.url = await uploadPicture(file, maxSideLength)
    if (!picture.url && list.value.includes(picture)) {
      uploads.reportFailure()
      remove(picture)
    }
    return list.value.includes(picture)
  }

  /** Shows stored pictures. */
  function restore(urls: string[]) {
    list.value = urls.map((url) => ({ key: ++lastKey, thumbnailUrl: url, url }))
  }

  async function add() {
    const files = await choosePictures(maxPerSelection ?? remainingCount.value)
    // A second selection may have filled the list meanwhile.
    const acceptedFiles = remainingCount.value > 0 ? files.slice(0, maxPerSelection ?? remainingCount.value) : []
    const uploadResults = await Promise.all(acceptedFiles.map(uploadAndAdd))
    if (acceptedFiles.length && uploadResults.every(Boolean)) msg(successMessage)
  }

  /** Waits for running uploads and returns the URLs of all pictures, or undefined if the form must not be submitted. */
  async function waitForUploads(context: SubmitContext): Promise<string[] | undefined> {
    return (await uploads.waitForUploads(context)) ? list.value.flatMap((it) => it.url ?? []) : undefined
  }

  watch(isUploading, (isNowUploading, _, onCleanup) => isNowUploading && onCleanup(loadIng('上传中')))
  onScopeDispose(() => list.value.forEach(remove))

  return reactive({ list, remainingCount, restore, add, remove, waitForUploads })
}
export type Pictures = ReturnType<typeof usePictures>
