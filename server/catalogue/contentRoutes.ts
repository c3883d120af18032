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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { banners } from '../operator/banners'
import { saveVideo } from './postedVideos'
import type { RecordVideo } from './videos'

/** Mark kinds (`behavior/type`) of liked and collected videos. */
const VIDEO_LIKE = '3/8'
const VIDEO_COLLECTED = '2/7'

const { waiting, accepted, refused } = ContentReviewState

function video({ world: { marks, catalogue }, user }: Asked, found: RecordVideo): MaterialVideo {
  const record = catalogue.record(found.recordLibraryId)
  return {
    ...found,
    recordLibraryName: record.title,
    recordLibrary: { star: record.star },
    thumbsCount: marks.count(VIDEO_LIKE, found.id),
    isThumbs: marks.has(VIDEO_LIKE, found.id, user?.id),
    collectCount: marks.count(VIDEO_COLLECTED, found.id),
    isCollect: marks.has(VIDEO_COLLECTED, found.id, user?.id),
  }
}

/** Videos filtered by record, author and state. Unpublished videos are visible only to their author. */
function videos(asked: Asked): RecordVideo[] {
  const [record, uid] = [asked.number('recordLibraryId'), asked.number('uid')]
  const state = uid === asked.user?.id ? asked.number('state', accepted) : accepted
  const isTop = asked.text('sortRules') === 'top'
  const words = asked.text('search')
  return asked.world.videos
    .filter((it) => it.state === state && (!record || it.recordLibraryId === record) && (!uid || it.uid === uid))
    .filter(({ title }) => title.includes(words))
    .sort((a, b) => (isTop ? b.browseCount - a.browseCount : b.createDate!.localeCompare(a.createDate!)))
}

/**
 * Operations of the behaviour service, which the app calls through a gateway endpoint (`application_public`). The `uri`
 * field selects the operation.
 */
const videoService: Record<string, (asked: Asked, video: RecordVideo) => void> = {
  '/api/behavior/saveBrowse': (_, watched) => watched.browseCount++,
  '/api/behavior/save': (asked, { id }) => asked.world.marks.add(VIDEO_LIKE, id, asked.signedIn().id),
  '/api/behavior/remove': (asked, { id }) => asked.world.marks.remove(VIDEO_LIKE, id, asked.signedIn().id),
}

/** Endpoints for banners and for videos about records. */
export function contentRoutes({ get, post }: Endpoints) {
  get(banner_list, (asked) => {
    const group = asked.text('code') || asked.text('groupId')
    return (banners[group] ?? []).map(({ type, content }, index) => ({
      pic: `/pictures/banner/${group}-${index}.svg`,
      type,
      content,
    }))
  })

  const listed = (asked: Asked) => ({ list: asked.page(videos(asked)).map((it) => video(asked, it)) })
  get(material_library, listed)
  get(material_library_video, listed)
  get(material_library_detail, (asked) => {
    const code = asked.text('code')
    const found = asked.world.videos.find((it) => it.code === code)
    if (!found || (found.state !== accepted && found.uid !== asked.user?.id)) return null
    return video(asked, found)
  })
  post(material_save, saveVideo)
  get(material_library_video_statistic, ({ world, user }) => {
    const own = world.videos.filter(({ uid }) => uid === user?.id)
    const count = (wanted: number) => own.filter(({ state }) => state === wanted).length
    return { waitCount: count(waiting), successCount: count(accepted), failCount: count(refused) }
  })
  post(material_delete, (asked) => {
    const { id } = asked.signedIn()
    const code = asked.text('code')
    asked.world.videos = asked.world.videos.filter((it) => it.uid !== id || it.code !== code)
    return null
  })
  post(application_public, (asked) => {
    const serve = videoService[asked.text('uri')]
    const code = asked.json<{ bindId?: string }>('body')?.bindId
    const found = asked.world.videos.find((it) => it.code === code)
    if (!serve || !found) throw new Refusal('该服务尚未开放')
    serve(asked, found)
    return null
  })
}
