import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import type { SubmitContext } from '@/sending/submit'
import { vod_info, vod_play_info, vod_refresh_auth, vod_upload_auth } from '@/types/endpoints'
import type { PlayInfo } from '@/types/videoUpload'
import { checkAndroidAppPermission, PermissionPurpose } from '@/utils/device'

const LONGEST_RECORDING = 58
const MAX_LOST = 12

interface VideoOptions {
  /** Text of the dialog shown before choosing, such as the maximum file size. */
  confirmText: string
  /**
   * Number of requests for the playback address, which is available only some time after the upload, and the
   * milliseconds between them.
   */
  maxPlayInfoRequests: number
  requestIntervalMs: number
}

/** Single video of a form. Rendered by VideoBox.vue. */
export function useVideo({ confirmText, maxPlayInfoRequests, requestIntervalMs }: VideoOptions) {
  const service = useResource(() => call('GET', vod_info))
  /** Playback address and id in the cloud service; undefined until the upload is complete. */
  const info = ref<PlayInfo & { videoId?: string }>()
  const upload = shallowRef<AbortController>()
  const isUploading = computed(() => upload.value !== undefined)

  async function videoIdOf(file: File, signal: AbortSignal): Promise<string | undefined> {
    if (!service.data) await service.load()
    if (!service.data) return void msg('文件上传失败')
    let isRefused = false
    const videoId = await phone
      .uploadVideo({
        file,
        service: service.data,
        signal,
        async fetchCredentials(existingId) {
          const answer = existingId
            ? await callOrNotify('GET', vod_refresh_auth, { videoId: existingId }, false)
            : await callOrNotify('GET', vod_upload_auth, { fileName: file.name }, false)
          isRefused = !answer.ok
          return answer.ok ? answer.data : undefined
        },
      })
      .catch(() => undefined)
    // If the server refused the upload, its message has already been shown.
    if (!videoId && !isRefused && !signal.aborted) msg('文件上传失败')
    return videoId
  }

  async function playInfoOf(videoId: string, signal: AbortSignal): Promise<PlayInfo | undefined> {
    // Keep polling after dropped responses, so that a network failure doesn't discard a long upload.
    for (let answered = 0, lost = 0; answered < maxPlayInfoRequests && lost < MAX_LOST;) {
      await new Promise((resolve) => setTimeout(resolve, requestIntervalMs))
      if (signal.aborted) return undefined
      const answer = await call('GET', vod_play_info, { videoId })
      if (answer.ok && answer.data?.playUrl) return answer.data
      if (!answer.ok && answer.reason === 'no-response') lost++
      else answered++
    }
    return void msg('上传失败，请重新上传')
  }

  async function send(file: File) {
    cancel()
    const controller = (upload.value = new AbortController())
    const videoId = await videoIdOf(file, controller.signal)
    const playInfo = videoId && (await playInfoOf(videoId, controller.signal))
    if (controller.signal.aborted) return
    if (playInfo) info.value = { ...playInfo, videoId }
    upload.value = undefined
  }

  function cancel() {
    if (!upload.value) return
    upload.value.abort()
    upload.value = undefined
    msg('文件已暂停上传')
  }

  /** Lets the user choose a video. Returns false if the user declines the dialog before it. */
  async function add(): Promise<boolean> {
    if (!(await showConfirm({ content: confirmText, confirmText: '确定上传' }))) return false
    const file =
      (await checkAndroidAppPermission(PermissionPurpose.videos)) && (await phone.chooseVideo(LONGEST_RECORDING))
    if (file) void send(file)
    return true
  }

  function remove() {
    cancel()
    info.value = undefined
  }

  /** Waits for a running upload. Returns false if it fails or the user cancels the submission. */
  async function waitForUpload({ waitUntil }: SubmitContext): Promise<boolean> {
    if (!isUploading.value) return true
    return (await waitUntil(() => !isUploading.value)) && info.value !== undefined
  }

  void service.load()
  onScopeDispose(cancel)
  return reactive({ info, isUploading, add, remove, waitForUpload })
}
export type FormVideo = ReturnType<typeof useVideo>
