/** Videos about records: their lists, and what viewers do with them. */
import { reactive } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { viewerId, isLogins } from '@/kit/signIn'
import { changeClock, keepStates } from '@/sending/keptStates'
import type { Id } from '@/types/account'
import type { MaterialVideo } from '@/types/catalogue'
import { application_public, material_library, material_library_detail } from '@/types/endpoints'

interface VideoLikes {
  isThumbs: boolean
  thumbsCount: number
}
const { stateOf, keepNewest, change } = keepStates(
  ({ isThumbs, thumbsCount }: MaterialVideo): VideoLikes =>
    reactive({ isThumbs: Boolean(isThumbs), thumbsCount: thumbsCount ?? 0 }),
  ({ code = '' }) => call('GET', material_library_detail, { code }),
)
export { stateOf as likesOf }

/** The videos that a request answers. Their likes are then the newest, wherever they stand. */
export async function videosOf(ask: () => Promise<Outcome<{ list?: MaterialVideo[] }>>) {
  const asked = changeClock()
  const answer = await ask()
  if (answer.ok) for (const video of answer.data?.list ?? []) keepNewest(video, asked)
  return answer
}

interface VideoQuery {
  page: number
  limit: number
  /** See ContentReviewState; what isn't published comes for its author only. */
  state?: Id
  recordLibraryId?: Id
  uid?: Id
  search?: string
  behavior?: number
  /** "news": the latest first, "top": the most watched. */
  sortRules?: string
}
export const loadVideos = (query: VideoQuery) =>
  videosOf(() => call('GET', material_library, { state: 2, rootCode: 'video', ...query }))

/** A record of what the user did with a video, as the service for behaviour keeps it. */
const behaviour = ({ code }: MaterialVideo, behaviorType: 3 | 4) => ({
  bindId: code,
  type: 8,
  behaviorType,
  uid: viewerId(),
})

/** The service has an address of its own, and is reached through the server. */
const toService = (uri: string, body: ReturnType<typeof behaviour>) => ({ uri, code: 'sys.behavior.service', body })

export const countView = (video: MaterialVideo) =>
  void call('POST', application_public, toService('/api/behavior/saveBrowse', behaviour(video, 4)))

/** Likes a video, or takes it back: shown at once, and undone when the server hasn't accepted it. */
export async function likeVideo(video: MaterialVideo) {
  if (!isLogins(true)) return
  const likes = stateOf(video)
  const before = { ...likes }
  const isThumbs = !before.isThumbs
  const show = () => Object.assign(likes, { isThumbs, thumbsCount: before.thumbsCount + (isThumbs ? 1 : -1) })
  const uri = isThumbs ? '/api/behavior/save' : '/api/behavior/remove'
  const send = () => call('POST', application_public, toService(uri, behaviour(video, 3)))
  show()
  if (!(await change(video, 'like video', send, show, (now) => now.isThumbs === isThumbs))) Object.assign(likes, before)
}
