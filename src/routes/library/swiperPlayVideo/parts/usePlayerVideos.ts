import { ContentReviewState } from '@/types/contributions'
import { onBeforeUnmount, ref, shallowRef } from 'vue'
import { removeStoredVideos } from '@/catalogue/playVideos'
import { loadVideos, requestVideos } from '@/catalogue/recordVideos'
import type { FailureReason } from '@/kit/resource'
import { call, runRequest } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { getStorage } from '@/kit/storage'
import { reloadOnUserChange, loadUserData } from '@/kit/userData'
import { material_library_detail, material_library_video } from '@/types/endpoints'

/** Value of `behavior` for the videos that the user has collected. */
const COLLECTED = 2

/** Filter and position in the list that opened the player, or `videoId` for a single shared video. */
export interface PlayerQuery {
  videoId?: string
  /** Index of the tapped video in the stored `dataList`. */
  option?: string
  /** Index of the tapped video in the whole list. */
  index?: string
  /** Number of pages that the list has loaded. */
  page?: string
  /** Page size of the list. */
  limit?: string
  recordLibraryId?: string
  state?: string
  uid?: string
  search?: string
  /** Set if the list contains the videos that the user has collected. */
  fromCollect?: string
  sortRules?: string
  /** Shows the signed-in user's own published videos. */
  isMy?: string
}

/**
 * Videos that the list had loaded, starting shortly before the tapped one. The storage contains the videos around the
 * tapped one (`dataList`) and the whole list (`List`).
 */
function readStoredVideos({ option, index = option }: PlayerQuery) {
  const nearbyVideos = getStorage('dataList') || []
  // Index in `List` of the first video after those in `dataList`.
  const followingIndex = Number(index) - Number(option) + nearbyVideos.length
  return nearbyVideos.length > 0 ? [...nearbyVideos, ...(getStorage('List') || []).slice(followingIndex)] : []
}

/** Videos to swipe through: first those that the list had loaded, then its further pages. */
export function usePlayerVideos(query: PlayerQuery) {
  const { videoId, isMy, fromCollect, recordLibraryId, state, uid, search, sortRules } = query
  const videos = shallowRef(videoId ? [] : readStoredVideos(query))
  const failureReason = ref<FailureReason>()
  // Without a stored list, for example after opening a copied URL, start at the first page.
  let loadedPageCount = videos.value.length > 0 ? Number(query.page ?? 0) : 0

  function requestNextPage() {
    if (videoId)
      return requestVideos(async () => {
        const response = await call('GET', material_library_detail, { code: videoId })
        return response.ok ? { ok: true, data: { list: response.data ? [response.data] : [] } } : response
      })
    const pageFields = { page: loadedPageCount + 1, limit: Number(query.limit ?? 10) }
    if (isMy)
      return requestVideos(() =>
        loadUserData((ownId) =>
          call('GET', material_library_video, { ...pageFields, state: ContentReviewState.accepted, uid: ownId }),
        ),
      )
    return loadVideos({
      ...pageFields,
      state: state || ContentReviewState.accepted,
      uid,
      search,
      behavior: fromCollect ? COLLECTED : undefined,
      sortRules,
      recordLibraryId,
    })
  }

  const { rememberUser, forgetUser } = reloadOnUserChange(() => failureReason.value === 'signed-out' && loadMore())
  /** Loads the next page. Skips videos that are already in the list, as newly published videos shift the pages. */
  const loadMore = oneAtATime(async () => {
    if (videoId && videos.value.length > 0) return
    failureReason.value = undefined
    rememberUser()
    const response = await runRequest(requestNextPage)
    const loadedVideos = (response.ok && response.data?.list) || []
    if (!response.ok) failureReason.value = response.reason
    else if (loadedVideos.length > 0) loadedPageCount++
    // `none`: there are no videos.
    else if (videos.value.length === 0) failureReason.value = 'none'
    if (failureReason.value === 'signed-out') forgetUser()
    const previousIds = new Set(videos.value.map(({ id }) => id))
    videos.value = [...videos.value, ...loadedVideos.filter(({ id }) => !previousIds.has(id))]
  })

  onBeforeUnmount(removeStoredVideos)
  const lastIndex = Math.max(0, videos.value.length - 1)
  return { videos, initialIndex: Math.min(Number(query.option) || 0, lastIndex), loadMore, failureReason }
}
