import { reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePager, type PageForm } from '@/kit/pager'
import { signedInUserId } from '@/kit/signIn'
import { sendAndVerify } from '@/sending/sendAndVerify'
import { useRowRemoval } from '@/sending/rowRemoval'
import type { Code, Id } from '@/types/account'
import { BehaviorCode } from '@/types/behavior'
import { type SysScore, RatingScoreType } from '@/types/catalogue'
import { behavior_save, library_commont_list, library_score, score_delete } from '@/types/endpoints'
import type { CatalogueRatingType } from './ratingKinds'

/** Sort order; an empty string sorts by date, latest first. */
export type RatingSort = '' | 'timeAsc' | 'thumbsAsc' | 'thumbsDesc'

/** Loads the texts of the ratings of an entry, each with the score that its author has given. */
export const loadRatings = (pageFields: PageForm, bindType: Code, recordLibraryId: Id, sort: RatingSort = '') =>
  call('GET', library_commont_list, {
    ...pageFields,
    bindType,
    // The server expects the same `sourceType`, `isOpen` and `state` in all requests for catalogue ratings.
    sourceType: 6,
    scoreType: RatingScoreType.catalogueText,
    isOpen: 1,
    state: 1,
    recordLibraryId,
    sort,
  })

/** Ratings of an entry: average score, list, and actions for liking and deleting a rating. */
export function useRatings(
  bindType: CatalogueRatingType,
  recordLibraryId: Id,
  { limit, isPaginated = true }: { limit: number; isPaginated?: boolean },
) {
  // This endpoint takes the id of the entry as `orderId`.
  const summary = useResource(() => call('GET', library_score, { orderId: recordLibraryId, bindType }), {})
  const sort = ref<RatingSort>('')
  const pager = usePager(
    limit,
    (pageFields, requestedSort) => loadRatings(pageFields, bindType, recordLibraryId, requestedSort),
    { isPaginated, query: sort },
  )
  const userId = ref<Id>()

  function reload() {
    userId.value = signedInUserId()
    void summary.load()
    void pager.refresh()
  }

  /**
   * False after a like whose result is unknown: neither its response nor the reloaded list has arrived. The next tap
   * then first checks whether the like is in effect.
   */
  let isListCurrent = true
  const toggleLike = oneAtATime(async ({ id, isLike }: SysScore) => {
    const hasToggledLike = (row: SysScore) => row.id === id && Boolean(row.isLike) !== Boolean(isLike)
    const send = () => call('POST', behavior_save, { ...BehaviorCode.likeRating, bindId: id })
    async function isApplied() {
      isListCurrent = await pager.refresh()
      return isListCurrent ? pager.pageList.value.some(hasToggledLike) : undefined
    }
    if (!(await sendAndVerify(send, isApplied, isListCurrent))) return
    const withToggledLike = (row: SysScore): SysScore => {
      if (row.id !== id || hasToggledLike(row)) return row
      return { ...row, isLike: !isLike, numberLikes: Number(row.numberLikes ?? 0) + (isLike ? -1 : 1) }
    }
    pager.pageList.value = pager.pageList.value.map(withToggledLike)
  })

  const { removeRow } = useRowRemoval(pager)
  const sendDeletion = ({ uniqueId }: SysScore) => call('POST', score_delete, { uniqueId })
  async function deleteRating(rating: SysScore) {
    if (await showConfirm({ content: '删除后将不可恢复，确定删除吗？' })) await removeRow(rating, sendDeletion)
  }

  return reactive({
    bindType,
    recordLibraryId,
    summary,
    sort,
    pageList: pager.pageList,
    state: pager.state,
    isEmpty: pager.isEmpty,
    loadMore: pager.loadMore,
    isOwn: (row: SysScore) => userId.value !== undefined && String(userId.value) === String(row.uid),
    reload,
    sortBy: pager.reloadWith,
    toggleLike,
    deleteRating,
  })
}

export type Ratings = ReturnType<typeof useRatings>
