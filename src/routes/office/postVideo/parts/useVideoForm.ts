import { computed, reactive, ref, watch } from 'vue'
import { useVideo } from '@/forms/formVideo'
import { useResource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { requireSignIn, signedInUserId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useSubmit } from '@/sending/submit'
import { type MaterialVideo, type VideoDraft, VideoType } from '@/types/catalogue'
import { ContentReviewState } from '@/types/contributions'
import { library_info, material_library_detail, material_library_video, material_save } from '@/types/endpoints'

/** Looks for a newly submitted video among the user's own, in all review states. */
async function findSubmittedVideo({ params: { videoId } }: VideoDraft): Promise<MaterialVideo | false | undefined> {
  const uid = signedInUserId()
  const responses = await Promise.all(
    Object.values(ContentReviewState).map((state) =>
      call('GET', material_library_video, { page: 1, limit: 10, uid, state }),
    ),
  )
  const ownVideos = responses.flatMap((it) => (it.ok ? (it.data?.list ?? []) : []))
  const submittedVideo = ownVideos.find(({ params }) => params?.videoId === videoId)
  if (submittedVideo) return submittedVideo
  return responses.every(({ ok }) => ok) ? false : undefined
}

/** With `code`, the form edits an existing video. */
export function useVideoForm(recordLibraryId?: string, code?: string) {
  const { page, leave } = usePage()
  const desc = ref('')
  const videoType = ref<number>(VideoType.portrait)
  const video = useVideo({
    confirmMessage: '上传欣赏视频时限制在300MB以内',
    maxPendingResponses: 1,
    requestIntervalMs: 1000,
  })

  const record = useResource(() => call('GET', library_info, { id: recordLibraryId }))
  const storedVideo = useResource(() => call('GET', material_library_detail, { code: code ?? '' }))
  /** Cover of the video. For a new one, the picture of the record. */
  const pic = computed(() => storedVideo.data?.pic || record.data?.pic)
  const stopWatching = watch(
    () => storedVideo.data,
    (loadedVideo) => {
      if (!loadedVideo) return
      // The video is loaded again after another sign-in, which must not overwrite the user's input.
      stopWatching()
      const { title, params = {} } = loadedVideo
      desc.value = title ?? ''
      videoType.value = params.videoType ?? VideoType.portrait
      if (params.video?.playUrl) video.info = { ...params.video, videoId: params.videoId }
    },
  )

  const submit = useSubmit(async (submitContext) => {
    if (!requireSignIn()) return
    if (!desc.value.trim()) return void msg('请输入视频标题')
    if (!(await video.waitForUpload(submitContext))) return
    if (!video.info?.playUrl) return void msg('请上传视频')
    if (!pic.value && !record.hasLoaded) await record.load()
    const { playUrl, videoId } = video.info
    const draft: VideoDraft = {
      pic: pic.value,
      title: desc.value,
      text: playUrl,
      params: { videoId, recordLibraryId, videoType: videoType.value },
      rootCode: 'video',
      state: ContentReviewState.waiting,
      code,
    }
    const { ok } = await sendForm(material_save, draft, {
      page,
      // Only new videos can be duplicated. Edits contain the `code` of the video, so sending them twice does no harm.
      findOnServer: async () => !code && findSubmittedVideo(draft),
      updateExisting: (created) => call('POST', material_save, { ...draft, code: created.code }),
    })
    if (!ok) return
    const content = '该视频进入审核阶段，稍后可在 我的-欣赏视频 中查询审核结果'
    await showAlert(content, '我知道了')
    leave()
  })

  void record.load()
  if (code) void storedVideo.load()
  return reactive({ desc, videoType, video, storedVideo, submit })
}
