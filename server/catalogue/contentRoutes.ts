import type { MaterialVideo } from '../../src/types/catalogue'
import { ContentReviewState } from '../../src/types/contributions'
import {
  application_public,
  banner_list,
  material_delete,
  material_library,
  material_library_detail,
  material_library_video,
  material_library_video_statistic,
  material_save,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { banners } from '../operator/banners'
import { saveVideo } from './postedVideos'
import type { RecordVideo } from './videos'

/** Mark kinds (`behavior/type`) of liked and collected videos. */
const LIKED_VIDEO = '3/8'
const COLLECTED_VIDEO = '2/7'

const { waiting, accepted, refused } = ContentReviewState

function toVideoResponse({ world: { marks, catalogue }, user }: ApiRequest, stored: RecordVideo): MaterialVideo {
  const record = catalogue.getRecord(stored.recordLibraryId)
  return {
    ...stored,
    recordLibraryName: record.title,
    recordLibrary: { star: record.star },
    thumbsCount: marks.count(LIKED_VIDEO, stored.id),
    isThumbs: marks.has(LIKED_VIDEO, stored.id, user?.id),
    collectCount: marks.count(COLLECTED_VIDEO, stored.id),
    isCollect: marks.has(COLLECTED_VIDEO, stored.id, user?.id),
  }
}

/** Videos that match the list's filters. Unpublished videos are visible only to their author. */
function filterVideos(request: ApiRequest): RecordVideo[] {
  const recordId = request.number('recordLibraryId')
  const authorId = request.number('uid')
  const state = authorId === request.user?.id ? request.number('state', accepted) : accepted
  const isMostViewedFirst = request.text('sortRules') === 'top'
  const search = request.text('search')
  return request.world.videos
    .filter(
      (it) =>
        it.state === state && (!recordId || it.recordLibraryId === recordId) && (!authorId || it.uid === authorId),
    )
    .filter(({ title }) => title.includes(search))
    .sort((a, b) => (isMostViewedFirst ? b.browseCount - a.browseCount : b.createDate!.localeCompare(a.createDate!)))
}

/** What the endpoint `application_public` does to a video, by the `uri` in the request: count a view, like, unlike. */
const videoOperations: Record<string, (request: ApiRequest, video: RecordVideo) => void> = {
  '/api/behavior/saveBrowse': (_, video) => video.browseCount++,
  '/api/behavior/save': (request, { id }) => request.world.marks.add(LIKED_VIDEO, id, request.requireUser().id),
  '/api/behavior/remove': (request, { id }) => request.world.marks.remove(LIKED_VIDEO, id, request.requireUser().id),
}

/** Endpoints for banners and for videos about records. */
export function contentRoutes({ get, post }: Endpoints) {
  get(banner_list, (request) => {
    const group = request.text('code') || request.text('groupId')
    return (banners[group] ?? []).map(({ type, content }, index) => ({
      pic: `/pictures/banner/${group}-${index}.svg`,
      type,
      content,
    }))
  })

  const listVideos = (request: ApiRequest) => ({
    list: request.paginate(filterVideos(request)).map((it) => toVideoResponse(request, it)),
  })
  get(material_library, listVideos)
  get(material_library_video, listVideos)
  get(material_library_detail, (request) => {
    const code = request.text('code')
    const video = request.world.videos.find((it) => it.code === code)
    if (!video || (video.state !== accepted && video.uid !== request.user?.id)) return null
    return toVideoResponse(request, video)
  })
  post(material_save, saveVideo)
  get(material_library_video_statistic, ({ world, user }) => {
    const ownVideos = world.videos.filter(({ uid }) => uid === user?.id)
    const count = (countedState: number) => ownVideos.filter(({ state }) => state === countedState).length
    return { waitCount: count(waiting), successCount: count(accepted), failCount: count(refused) }
  })
  post(material_delete, (request) => {
    const { id } = request.requireUser()
    const code = request.text('code')
    request.world.videos = request.world.videos.filter((it) => it.uid !== id || it.code !== code)
    return null
  })
  post(application_public, (request) => {
    const operation = videoOperations[request.text('uri')]
    const code = request.json<{ bindId?: string }>('body')?.bindId
    const video = request.world.videos.find((it) => it.code === code)
    if (!operation || !video) throw new ApiError('该服务尚未开放')
    operation(request, video)
    return null
  })
}
