import { VideoType, type VideoDraft } from '../../src/types/catalogue'
import { ContentReviewState } from '../../src/types/contributions'
import type { ApiRequest } from '../endpoints'
import { ApiError } from '../apiError'
import { timeText } from '../time'
import { rejectionReason, REVIEW_SECONDS } from './contributions'
import type { RecordVideo } from './videos'

/** Returns the playback data of an unchanged video or of a new upload. Throws if the upload isn't ready. */
function playInfoFor({ world, user }: ApiRequest<VideoDraft>, videoId: string, existing?: RecordVideo) {
  if (existing && existing.params?.videoId === videoId) return existing.params.video
  if (!user || !videoId || !world.videoUploads.isReady(videoId, user.id)) throw new ApiError('请上传视频')
  return world.videoUploads.playInfo(videoId)
}

export function saveVideo(request: ApiRequest<VideoDraft>): null {
  const { world } = request
  const { id: uid, nickName, avatar } = request.requireUser()
  const title = request.text('title').trim()
  const code = request.text('code')
  const params = request.json<VideoDraft['params']>('params')
  const existing = world.videos.find((it) => it.code === code && it.uid === uid)
  if (code && !existing) throw new ApiError('该视频不存在')
  if (!title) throw new ApiError('请输入视频标题')
  const videoId = params?.videoId ?? ''
  const id = existing?.id ?? Math.max(...world.videos.map((it) => it.id)) + 1
  const video: RecordVideo = {
    ...existing,
    id,
    code: existing?.code ?? `video-${id}`,
    uid,
    user: { nickName, avatar },
    recordLibraryId: world.catalogue.getRecord(existing?.recordLibraryId ?? Number(params?.recordLibraryId)).id,
    title,
    pic: request.text('pic'),
    state: ContentReviewState.waiting,
    createDate: timeText(new Date()),
    browseCount: existing?.browseCount ?? 0,
    params: {
      videoType: params?.videoType ?? VideoType.portrait,
      videoId,
      video: playInfoFor(request, videoId, existing),
    },
  }
  const store = (it: RecordVideo) => (world.videos = [it, ...world.videos.filter((other) => other.id !== id)])
  store(video)
  world.scheduler.later(REVIEW_SECONDS, () => {
    // The video may have been deleted or submitted again in the meantime.
    if (!world.videos.includes(video)) return
    const remarks = rejectionReason(title)
    store({ ...video, remarks, state: remarks ? ContentReviewState.refused : ContentReviewState.accepted })
  })
  return null
}
