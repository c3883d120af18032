/** Loads videos about records, reports views, and likes and unlikes videos. */
import { ContentReviewState } from '@/types/contributions'
import { reactive } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { requireSignIn, signedInUserId } from '@/kit/signIn'
import { getChangeCount, createSharedState } from '@/sending/sharedState'
import type { Id } from '@/types/account'
import type { MaterialVideo } from '@/types/catalogue'
import { application_public, material_library, material_library_detail } from '@/types/endpoints'

interface VideoLikes {
  isThumbs: boolean
  thumbsCount: number
}
const { stateOf, updateIfNewer, sendChange } = createSharedState(
  ({ isThumbs, thumbsCount }: MaterialVideo): VideoLikes =>
    reactive({ isThumbs: Boolean(isThumbs), thumbsCount: thumbsCount ?? 0 }),
  ({ code = '' }) => call('GET', material_library_detail, { code }),
)
export { stateOf as videoLikes }

/** Sends a request for videos, and updates their likes in all lists that show them. */
export async function requestVideos(sendRequest: () => Promise<Outcome<{ list?: MaterialVideo[] }>>) {
  const changeCount = getChangeCount()
  const response = await sendRequest()
  if (response.ok) for (const video of response.data?.list ?? []) updateIfNewer(video, changeCount)
  return response
}

interface VideoQuery {
  page: number
  limit: number
  /** One of `ContentReviewState`; defaults to `accepted`. Other videos are returned only to their authors. */
  state?: Id
  recordLibraryId?: Id
  /** Id of the author. */
  uid?: Id
  search?: string
  /** 2: only videos that the user has collected. */
  behavior?: number
  /** "news" for the latest first, "top" for the most watched first. */
  sortRules?: string
}
export const loadVideos = (query: VideoQuery) =>
  requestVideos(() =>
    call('GET', material_library, { state: ContentReviewState.accepted, rootCode: 'video', ...query }),
  )

const VideoAction = { like: 3, view: 4 } as const
const VIDEO_TARGET_TYPE = 8

/** Payload for the service that records likes and views of videos. */
const behaviourPayload = ({ code }: MaterialVideo, behaviorType: number) => ({
  bindId: code,
  type: VIDEO_TARGET_TYPE,
  behaviorType,
  uid: signedInUserId(),
})

/** That service isn't called directly: the app's server forwards `body` to its address `uri`. */
const forwardToService = (uri: string, body: ReturnType<typeof behaviourPayload>) => ({
  uri,
  code: 'sys.behavior.service',
  body,
})

export const reportVideoView = (video: MaterialVideo) =>
  void call(
    'POST',
    application_public,
    forwardToService('/api/behavior/saveBrowse', behaviourPayload(video, VideoAction.view)),
  )

/** Likes or unlikes a video. The update is optimistic, and reverted if the server hasn't applied it. */
export async function toggleVideoLike(video: MaterialVideo) {
  if (!requireSignIn()) return
  const likes = stateOf(video)
  const previous = { ...likes }
  const isThumbs = !previous.isThumbs
  const applyLike = () => Object.assign(likes, { isThumbs, thumbsCount: previous.thumbsCount + (isThumbs ? 1 : -1) })
  const uri = isThumbs ? '/api/behavior/save' : '/api/behavior/remove'
  const send = () => call('POST', application_public, forwardToService(uri, behaviourPayload(video, VideoAction.like)))
  applyLike()
  if (!(await sendChange(video, 'like video', send, applyLike, (current) => current.isThumbs === isThumbs)))
    Object.assign(likes, previous)
}
