import { RatingBindType } from '@/types/catalogue'
import { loadVideos } from '@/catalogue/recordVideos'
import { INCLUDE_OWN_PENDING } from '@/catalogue/includeOwnPending'
import { ANY_RELEASE_DATE, filtersToJson } from '@/catalogue/selectTypeList'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { library_info, library_list } from '@/types/endpoints'
import { useRatings } from '../../parts/useRatings'

// Maximum number of items that the page shows; "更多" opens the whole list.
export const VIDEO_COUNT = 4
const VERSION_COUNT = 5
const RATING_COUNT = 3

/** `load` loads the other data only after the record. */
export function useRecord(id: string) {
  const record = useResource(() => call('GET', library_info, { id }))
  const versions = useResource(
    () =>
      call('GET', library_list, {
        page: 1,
        limit: VERSION_COUNT,
        ...INCLUDE_OWN_PENDING,
        pid: id,
        orderField: 'Issue_date',
        selectTypeList: filtersToJson([ANY_RELEASE_DATE]),
      }),
    [],
  )
  const videos = useResource(async () => {
    const response = await loadVideos({ page: 1, limit: VIDEO_COUNT, sortRules: 'top', recordLibraryId: id })
    return response.ok ? { ok: true, data: response.data?.list } : response
  }, [])
  const musicRatings = useRatings(RatingBindType.music, id, { limit: RATING_COUNT, isPaginated: false })
  const pressRatings = useRatings(RatingBindType.press, id, { limit: RATING_COUNT, isPaginated: false })

  async function load() {
    if (!(await record.load())) return
    void videos.load()
    void versions.load()
    musicRatings.reload()
    pressRatings.reload()
  }
  return { record, versions, videos, musicRatings, pressRatings, load }
}
