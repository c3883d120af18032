import { reactive, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { msgConfirm } from '@/kit/dialogs'
import { call, callAloud } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePager, type PageForm } from '@/kit/pager'
import { isAuth } from '@/kit/signIn'
import { useTakeOut } from '@/kit/takeOut'
import type { Code, Id } from '@/types/account'
import { BehaviorCode } from '@/types/behavior'
import type { SysScore } from '@/types/catalogue'
import { behavior_save, library_commont_list, library_score, score_delete } from '@/types/endpoints'
import type { CatalogueRating } from './ratingKinds'

/** The latest first, unless chosen otherwise. */
export type RatingSort = '' | 'timeAsc' | 'thumbsAsc' | 'thumbsDesc'

/** What everybody has written about an entry, with the score that they gave it. */
export const loadRatings = (form: PageForm, bindType: Code, recordLibraryId: Id, sort: RatingSort = '') =>
  call('GET', library_commont_list, {
    ...form,
    bindType,
    sourceType: 6,
    scoreType: 6,
    isOpen: 1,
    state: 1,
    recordLibraryId,
    sort,
  })

/** The ratings of an entry: their average, their rows, and what a user may do with a row. */
export function useRatings(bindType: CatalogueRating, recordLibraryId: Id, limit: number, grows = true) {
  const summary = useAnswer(() => call('GET', library_score, { orderId: recordLibraryId, bindType }), {})
  const sort = ref<RatingSort>('')
  const rows = usePager(limit, (form, order) => loadRatings(form, bindType, recordLibraryId, order), {
    grows,
    query: () => sort.value,
    restore: (order) => (sort.value = order),
  })
  const userId = ref<Id>()

  function reload() {
    userId.value = isAuth()
    void summary.load()
    void rows.refresh()
  }

  function sortBy(key: RatingSort) {
    sort.value = key
    void rows.reload()
  }

  const toggled = (row: SysScore) => ({
    ...row,
    isLike: !row.isLike,
    numberLikes: (row.numberLikes ?? 0) + (row.isLike ? -1 : 1),
  })
  let isListKnown = true
  /** The same request takes a like back, so after a lost answer the list says first how things stand. */
  const like = oneAtATime(async ({ id, isLike }: SysScore) => {
    isListKnown ||= await rows.refresh()
    if (!isListKnown || rows.pageList.value.find((row) => row.id === id)?.isLike !== isLike) return
    const { ok } = await callAloud('POST', behavior_save, { ...BehaviorCode.likeRating, bindId: id }, false)
    if (ok) rows.pageList.value = rows.pageList.value.map((row) => (row.id === id ? toggled(row) : row))
    else isListKnown = await rows.refresh()
  })

  const { takeOut } = useTakeOut(rows)
  const discard = ({ uniqueId }: SysScore) => callAloud('POST', score_delete, { uniqueId }, false)
  const remove = (rating: SysScore) => msgConfirm('删除后将不可恢复，确定删除吗？', () => takeOut(rating, discard))

  return reactive({
    bindType,
    recordLibraryId,
    summary,
    sort,
    pageList: rows.pageList,
    state: rows.state,
    isEmpty: rows.isEmpty,
    more: rows.more,
    isOwn: (row: SysScore) => userId.value !== undefined && String(userId.value) === String(row.uid),
    reload,
    sortBy,
    like,
    remove,
  })
}

export type Ratings = ReturnType<typeof useRatings>
