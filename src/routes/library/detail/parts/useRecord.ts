import { RatingBindType } from '@/types/catalogue'
import { loadVideos } from '@/catalogue/recordVideos'
import { ANY_RELEASE_DATE, filtersToJson } from '@/catalogue/selectTypeList'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { library_info, library_list } from '@/types/endpoints'
import { useRatings } from '../../parts/useRatings'

/** Number of items shown in each section; "更多" opens the whole list. */
export const VIDEOS = 4
const VERSIONS = 5
const RATINGS = 3

export function useRecord(id: string) {
  const entry = useResource(() => call('GET', library_info, { id }))
  const versions = useResource(
    () =>
      call('GET', library_list, {
        page: 1,
        limit: VERSIONS,
        isFailed: 1,
        pid: id,
        orderField: 'Issue_date',
        selectTypeList: filtersToJson([ANY_RELEASE_DATE]),
      }),
    [],
  )
  const videos = useResource(async () => {
    const answer = await loadVideos({ page: 1, limit: VIDEOS, sortRules: 'top', recordLibraryId: id })
    return answer.ok ? { ok: true, data: answer.data?.list } : answer
  }, [])
  const musicRatings = useRatings(RatingBindType.music, id, RATINGS, false)
  const pressRatings = useRatings(RatingBindType.press, id, RATINGS, false)

  async function load() {
    if (!(await entry.load())) return
    void videos.load()
    void versions.load()
    musicRatings.reload()
    pressRatings.reload()
  }
  return { entry, versions, videos, musicRatings, pressRatings, load }
}
