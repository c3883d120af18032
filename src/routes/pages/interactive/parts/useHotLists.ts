import { computed } from 'vue'
import { joinNonEmpty } from '@/catalogue/entryTexts'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Query } from '@/kit/pages'
import type { HotEntry } from '@/types/catalogue'
import { recordLibrary_hotList, star_hotList, topic_list } from '@/types/endpoints'
import { MomentSortOrder } from '@/types/moments'

interface HotRow {
  id: number
  name: string
  /** For example "近期参与12". */
  participantsText: string
  query: Query
}
export interface HotBlock {
  title: string
  fullListRoute: string
  /** Undefined until the first successful response. */
  rows?: HotRow[]
  isFailed: boolean
}

const firstPage = { page: 1, limit: 4 }

const toHotRow =
  (idParameter: 'starId' | 'libraryId', englishNameKey: string) =>
  ({ id, title, extend, person = 0 }: HotEntry): HotRow => ({
    id,
    name: joinNonEmpty([title, extend?.[englishNameKey]], '/'),
    participantsText: `总参与${person}`,
    query: { [idParameter]: id, person },
  })

export function useHotLists() {
  const topics = useResource(
    () => call('GET', topic_list, { ...firstPage, orderType: MomentSortOrder.newest, dateType: 1 }),
    [],
  )
  const stars = useResource(() => call('GET', star_hotList, firstPage), { list: [] })
  const records = useResource(() => call('GET', recordLibrary_hotList, firstPage), { list: [] })

  const blocks = computed<HotBlock[]>(() => [
    {
      title: '热门话题',
      fullListRoute: 'topics/index/index',
      rows: topics.data?.map(({ id, title, participantsNO = 0 }) => ({
        id,
        name: title,
        participantsText: `近期参与${participantsNO}`,
        query: { topicId: id, isHot: 1 },
      })),
      isFailed: topics.loadState === 'failed',
    },
    {
      title: '热门艺人',
      fullListRoute: 'topics/artist/index',
      rows: stars.data && (stars.data.list ?? []).map(toHotRow('starId', 'artist_english_name')),
      isFailed: stars.loadState === 'failed',
    },
    {
      title: '热门唱片',
      fullListRoute: 'topics/recordLibrary/index',
      rows: records.data && (records.data.list ?? []).map(toHotRow('libraryId', 'englishName')),
      isFailed: records.loadState === 'failed',
    },
  ])
  const load = () => [topics, stars, records].forEach((list) => void list.load())
  return { blocks, load }
}
