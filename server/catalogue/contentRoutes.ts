import type { MaterialVideo } from '../../src/types/catalogue'
import { application_public, banner_list, material_library, news_info, news_list } from '../../src/types/endpoints'
import type { News } from '../../src/types/news'
import { Refusal, type Asked, type Endpoints } from '../answer'
import { banners } from '../operator/samples/banners'
import type { RecordVideo } from './samples/videos'

/** The behaviour records of a read article, a liked and a collected video. */
const READ = '4/21'
const VIDEO_LIKE = '3/8'
const VIDEO_COLLECTED = '2/7'

function video({ world: { marks }, user }: Asked, found: RecordVideo): MaterialVideo {
  return {
    ...found,
    thumbsCount: marks.count(VIDEO_LIKE, found.id),
    isThumbs: marks.has(VIDEO_LIKE, found.id, user?.id),
    collectCount: marks.count(VIDEO_COLLECTED, found.id),
    isCollect: marks.has(VIDEO_COLLECTED, found.id, user?.id),
  }
}

/** The service for videos behind one address: which of its own addresses is meant, a field says. */
const videoService: Record<string, (asked: Asked, video: RecordVideo) => void> = {
  '/api/behavior/saveBrowse': (_, watched) => watched.browseCount++,
  '/api/behavior/save': (asked, { id }) => asked.world.marks.add(VIDEO_LIKE, id, asked.signedIn().id),
  '/api/behavior/remove': (asked, { id }) => asked.world.marks.remove(VIDEO_LIKE, id, asked.signedIn().id),
}

/** Banners, videos about records, and articles. */
export function contentRoutes({ get, post }: Endpoints) {
  get(banner_list, (asked) => {
    const group = asked.text('code')
    return (banners[group] ?? []).map(({ type, content }, index) => ({
      pic: `/pictures/banner/${group}-${index}.svg`,
      type,
      content,
    }))
  })

  get(material_library, (asked) => {
    const record = asked.number('recordLibraryId')
    const isTop = asked.text('sortRules') === 'top'
    const videos = asked.world.videos
      .filter(({ recordLibraryId }) => !record || recordLibraryId === record)
      .sort((a, b) => (isTop ? b.browseCount - a.browseCount : b.createDate!.localeCompare(a.createDate!)))
    return { list: asked.page(videos).map((it) => video(asked, it)) }
  })
  post(application_public, (asked) => {
    const serve = videoService[asked.text('uri')]
    const code = asked.json<{ bindId?: string }>('body')?.bindId
    const found = asked.world.videos.find((it) => it.code === code)
    if (!serve || !found) throw new Refusal('该服务尚未开放')
    serve(asked, found)
    return null
  })

  get(news_list, (asked) => {
    const fits = (name: string, value?: number) => !asked.text(name) || asked.number(name) === value
    const news = asked.world.news.filter(
      (it) => fits('type', it.type) && fits('state', it.state) && fits('rankId', it.rankId),
    )
    const views = ({ id, browseCount }: News) => browseCount + asked.world.marks.count(READ, id)
    return asked.page(news).map((it) => ({ ...it, browseCount: views(it), details: undefined }))
  })
  get(news_info, (asked) => {
    const article = asked.world.news.find(({ id }) => id === asked.number('id'))
    if (!article) throw new Refusal('该文章不存在或已删除')
    return article
  })
}
