import { VideoType, type VideoDraft } from '../../src/types/catalogue'
import { ContentReviewState } from '../../src/types/contributions'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import { timeText } from '../time'
import { faultOf, REVIEW_SECONDS } from './contributions'
import type { RecordVideo } from './videos'

/** Playback data of the user's upload, or of the stored video if it hasn't been replaced. */
function filmOf({ world, user }: Asked<VideoDraft>, videoId: string, known?: RecordVideo) {
  if (known && known.params?.videoId === videoId) return known.params.video
  if (!user || !videoId || !world.videoUploads.isReady(videoId, user.id)) throw new Refusal('请上传视频')
  return world.videoUploads.playInfo(videoId)
}

export function saveVideo(asked: Asked<VideoDraft>): null {
  const { world } = asked
  const { id: uid, nickName, avatar } = asked.signedIn()
  const [title, code] = [asked.text('title').trim(), asked.text('code')]
  const sent = asked.json<VideoDraft['params']>('params')
  const known = world.videos.find((it) => it.code === code && it.uid === uid)
  if (code && !known) throw new Refusal('该视频不存在')
  if (!title) throw new Refusal('请输入视频标题')
  const videoId = sent?.videoId ?? ''
  const id = known?.id ?? Math.max(...world.videos.map((it) => it.id)) + 1
  const video: RecordVideo = {
    ...known,
    id,
    code: known?.code ?? `video-${id}`,
    uid,
    user: { nickName, avatar },
    recordLibraryId: world.catalogue.record(known?.recordLibraryId ?? Number(sent?.recordLibraryId)).id,
    title,
    pic: asked.text('pic'),
    state: ContentReviewState.waiting,
    createDate: timeText(new Date()),
    browseCount: known?.browseCount ?? 0,
    params: { videoType: sent?.videoType ?? VideoType.portrait, videoId, video: filmOf(asked, videoId, known) },
  }
  const put = (it: RecordVideo) => (world.videos = [it, ...world.videos.filter((other) => other.id !== id)])
  put(video)
  world.agenda.later(REVIEW_SECONDS, () => {
    // The video may have been deleted or submitted again in the meantime.
    if (!world.videos.includes(video)) return
    const remarks = faultOf(title)
    put({ ...video, remarks, state: remarks ? ContentReviewState.refused : ContentReviewState.accepted })
  })
  return null
}
