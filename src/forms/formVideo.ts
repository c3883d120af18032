import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import type { SubmitContext } from '@/sending/submit'
import { vod_info, vod_play_info, vod_refresh_auth, vod_upload_auth } from '@/types/endpoints'
import type { PlayInfo } from '@/types/videoUpload'
import { checkAndroidAppPermission, PermissionPurpose } from '@/utils/device'

const MAX_RECORDING_SECONDS = 58
const MAX_DROPPED_RESPONSES = 12

interface VideoOptions {
  /** Shown before the user chooses a video, such as the maximum file size. */
  confirmMessage: string
  /**
   * Number of responses without a playback URL after which the upload counts as failed. The URL is available only some
   * time after the upload.
   */
  maxPendingResponses: number
  /** Pause before each request for the playback URL. */
  requestIntervalMs: number
}

/** Single video of a form. Rendered by VideoBox.vue. */
export function useVideo({ confirmMessage, maxPendingResponses, requestIntervalMs }: VideoOptions) {
  /** Account and region of the cloud service, for uploads. */
  const cloudService = useResource(() => call('GET', vod_info))
  /** Playback data; undefined until the video can be played. */
  const info = ref<PlayInfo & { videoId?: string }>()
  const uploadController = shallowRef<AbortController>()
  const isUploading = computed(() => uploadController.value !== undefined)

  async function uploadToCloud(file: File, signal: AbortSignal): Promise<string | undefined> {
    if (!cloudService.data) await cloudService.load()
    if (!cloudService.data) return void msg('文件上传失败')
    let hasCredentialsError = false
    const videoId = await phone
      .uploadVideo({
        file,
        service: cloudService.data,
        signal,
        async fetchCredentials(existingId) {
          const response = existingId
            ? await callOrNotify('GET', vod_refresh_auth, { videoId: existingId }, { showLoading: false })
            : await callOrNotify('GET', vod_upload_auth, { fileName: file.name }, { showLoading: false })
          hasCredentialsError = !response.ok
          return response.ok ? response.data : undefined
        },
      })
      .catch(() => undefined)
    // If the request for credentials failed, `callOrNotify` has already told the user why.
    if (!videoId && !hasCredentialsError && !signal.aborted) msg('文件上传失败')
    return videoId
  }

  /** Requests the playback URL until the cloud service has processed the video. */
  async function pollPlayInfo(videoId: string, signal: AbortSignal): Promise<PlayInfo | undefined> {
    // Dropped responses are counted separately, so that a network failure doesn't discard a long upload.
    let pendingCount = 0
    let droppedCount = 0
    while (pendingCount < maxPendingResponses && droppedCount < MAX_DROPPED_RESPONSES) {
      await new Promise((resolve) => setTimeout(resolve, requestIntervalMs))
      if (signal.aborted) return undefined
      const response = await call('GET', vod_play_info, { videoId })
      if (response.ok && response.data?.playUrl) return response.data
      if (!response.ok && response.reason === 'no-response') droppedCount++
      else pendingCount++
    }
    return void msg('上传失败，请重新上传')
  }

  async function startUpload(file: File) {
    cancel()
    const currentUpload = (uploadController.value = new AbortController())
    const videoId = await uploadToCloud(file, currentUpload.signal)
    const playInfo = videoId && (await pollPlayInfo(videoId, currentUpload.signal))
    if (currentUpload.signal.aborted) return
    if (playInfo) info.value = { ...playInfo, videoId }
    uploadController.value = undefined
  }

  function cancel() {
    if (!uploadController.value) return
    uploadController.value.abort()
    uploadController.value = undefined
    msg('文件已暂停上传')
  }

  /** Lets the user choose a video and uploads it. Returns false if the user declines the `confirmMessage`. */
  async function add(): Promise<boolean> {
    if (!(await showConfirm({ content: confirmMessage, confirmText: '确定上传' }))) return false
    const file =
      (await checkAndroidAppPermission(PermissionPurpose.videos)) && (await phone.chooseVideo(MAX_RECORDING_SECONDS))
    if (file) void startUpload(file)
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

  void cloudService.load()
  onScopeDispose(cancel)
  return reactive({ info, isUploading, add, remove, waitForUpload })
}
export type FormVideo = ReturnType<typeof useVideo>
