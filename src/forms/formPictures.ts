import { computed, onScopeDispose, reactive, ref, watch, type Ref } from 'vue'
import { upload } from '@/kit/http'
import { loadIng, msg, waitForToastToClose } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { phone } from '@/kit/phone/services'
import type { SubmitContext } from '@/sending/submit'
import { upload_file } from '@/types/endpoints'
import { checkAndroidAppPermission, PermissionPurpose } from '@/utils/device'
import { preparePhoto } from './preparePhoto'

/** Lets the user choose up to `max` pictures from the album or camera. Returns none if the permission is denied. */
export async function choosePictures(max: number): Promise<File[]> {
  return (await checkAndroidAppPermission(PermissionPurpose.pictures)) ? phone.choosePictures(max) : []
}

/**
 * Uploads a picture and returns its address, or undefined after showing an error message. `maxSideLength`
 * is in pixels, for pictures that are only shown small.
 */
export async function uploadPicture(file: File, maxSideLength?: number): Promise<string | undefined> {
  const picture = await preparePhoto(file, maxSideLength)
  if (!picture) return void msg('图片无法读取，请换一张')
  const answer = await upload(upload_file, picture)
  if (answer.ok && answer.data?.src) return answer.data.src
  if (answer.ok || answer.reason === 'no-response') msg('网络异常，图片未上传，请重新添加')
  return undefined
}

/** Tracks the uploads of a form, which must not be submitted without the pictures that the user has chosen. */
export function useUploads(isUploading: () => boolean) {
  let failures = 0
  /** True while the error message of a failed upload is visible. The user may have tapped submit before reading it. */
  let isUnread = false
  function fail() {
    failures++
    isUnread = true
    void waitForToastToClose().then(() => (isUnread = false))
  }
  /** Waits for running uploads. Returns false if one fails or the user cancels the submission. */
  async function waitForUploads({ waitUntil }: SubmitContext): Promise<boolean> {
    const failuresBefore = failures
    if (isUnread && !isUploading()) return false
    return (await waitUntil(() => !isUploading())) && failures === failuresBefore
  }
  // Leaving the page discards the form: cancel a submission that is still waiting for uploads.
  onScopeDispose(() => {
    if (!isUploading()) return
    fail()
    msg('文件已暂停上传')
  })
  return { fail, waitForUploads }
}

interface PictureOptions {
  /** Messages shown during the upload and after it. */
  loadingMessage?: string
  successMessage?: string
}

/** Single picture of a form, such as a cover or an avatar. The old picture stays until the new one is uploaded. */
export function usePicture(url: Ref<string | undefined>, { loadingMessage, successMessage }: PictureOptions = {}) {
  const isUploading = ref(false)
  const { fail, waitForUploads } = useUploads(() => isUploading.value)

  const send = oneAtATime(async (file: File) => {
    isUploading.value = true
    const hide = loadingMessage ? loadIng(loadingMessage) : undefined
    const uploadedAddress = await uploadPicture(file)
    hide?.()
    if (uploadedAddress) {
      url.value = uploadedAddress
      msg(successMessage)
    } else fail()
    isUploading.value = false
  })
  /**
   * Not wrapped in `oneAtATime`: older phones don't report when the user closes the album without choosing a picture,
   * so the call may never end.
   */
  async function choose() {
    const [file] = isUploading.value ? [] : await choosePictures(1)
    if (file) await send(file)
  }
  return reactive({ url, isUploading, choose, waitForUploads })
}
export type FormPicture = ReturnType<typeof usePicture>

interface AddedPicture {
  readonly key: number
  /** Source of the thumbnail: the local file, which needs no download, or a stored picture. */
  readonly thumbnailUrl: string
  /** Address on the server; undefined during the upload. */
  url?: string
}

interface PicturesOptions {
  /** Maximum number of pictures per selection, even if the total then exceeds `max`. */
  maxPerSelection?: number
  /** In pixels; see `uploadPicture`. */
  maxSideLength?: number
  /** Message shown when all chosen pictures are uploaded. */
  successMessage?: string
}

let keys = 0

/**
 * Picture list of a form, in the order in which the pictures were chosen. More can be added while there are fewer than
 * `max`. Rendered by PictureAdder.vue.
 */
export function usePictures(max: number, { maxPerSelection, maxSideLength, successMessage }: PicturesOptions = {}) {
  const list = ref<AddedPicture[]>([])
  const remaining = computed(() => max - list.value.length)
  const isUploading = computed(() => list.value.some((it) => !it.url))
  const uploads = useUploads(() => isUploading.value)

  function remove(picture: AddedPicture) {
    list.value = list.value.filter((it) => it.key !== picture.key)
    URL.revokeObjectURL(picture.thumbnailUrl)
  }

  /** Returns whether the picture was uploaded and not removed meanwhile. */
  async function send(file: File): Promise<boolean> {
    const picture = reactive<AddedPicture>({ key: ++keys, thumbnailUrl: URL.createObjectURL(file) })
    list.value.push(picture)
    picture.url = await uploadPicture(file, maxSideLength)
    if (!picture.url && list.value.includes(picture)) {
      uploads.fail()
      remove(picture)
    }
    return list.value.includes(picture)
  }

  function restore(urls: string[]) {
    list.value = urls.map((url) => ({ key: ++keys, thumbnailUrl: url, url }))
  }

  async function add() {
    const files = await choosePictures(maxPerSelection ?? remaining.value)
    // A second selection may have filled the list meanwhile.
    const accepted = remaining.value > 0 ? files.slice(0, maxPerSelection ?? remaining.value) : []
    const results = await Promise.all(accepted.map(send))
    if (accepted.length && results.every(Boolean)) msg(successMessage)
  }

  /** Waits for running uploads and returns all addresses, or undefined if the form must not be submitted. */
  async function waitForUploads(sending: SubmitContext): Promise<string[] | undefined> {
    return (await uploads.waitForUploads(sending)) ? list.value.flatMap((it) => it.url ?? []) : undefined
  }

  watch(isUploading, (is, _, onCleanup) => is && onCleanup(loadIng('上传中')))
  onScopeDispose(() => list.value.forEach(remove))

  return reactive({ list, remaining, restore, add, remove, waitForUploads })
}
export type Pictures = ReturnType<typeof usePictures>
