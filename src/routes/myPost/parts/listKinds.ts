/** Settings for the lists of albums, versions and artists that the user has added to the catalogue. */
import type { CorrectionOptions } from '@/catalogue/openCorrection'
import { bothNames, versionFacts } from '@/catalogue/entryTexts'
import {
  artistTitle,
  bilingualArtistText,
  chineseFirstTitle,
  recordTitle,
  type EntryTitle,
} from '@/catalogue/recordNames'
import { firstItemNames, type RowFact } from '@/catalogue/rowFacts'
import { call } from '@/kit/http'
import type { Link } from '@/kit/pages'
import type { RecordEntry, SingerStar } from '@/types/catalogue'
import { ArtistReviewState, RecordReviewState, type RecordReviewCounts, type ReviewCounts } from '@/types/contributions'
import {
  library_count,
  library_info,
  library_list,
  library_save,
  recordLibrary_conceal,
  recordLibrary_delete,
  singer_count,
  singer_delete,
  singer_info,
  singer_list,
  star_conceal,
} from '@/types/endpoints'
import type { Removal } from './useRemoval'
import type { ReviewSource } from '@/utils/useReviewList'

export type Entry = Pick<RecordEntry | SingerStar, 'id' | 'pic' | 'state' | 'failedMsg' | 'updator' | 'userId'>

/** Filters by review state, proposed changes or search text. */
type EntryFilter = { state?: number; isUpdate?: 1; search?: string }

export interface ListKind<Row extends Entry, Figure extends string = string> extends ReviewSource<
  Row,
  EntryFilter,
  Figure
> {
  states: Record<'waiting' | 'accepted' | 'refused', number>
  name: (entry: Row) => EntryTitle
  facts: (entry: Row) => RowFact[]
  /** Facts that may need more than one line. */
  details?: (entry: Row) => string[]
  isPerson?: boolean
  /** Route of an accepted entry. */
  to: string
  correction: CorrectionOptions
  /** Deletes an entry that hasn't been accepted. `removeInSearch` replaces `remove` in search results. */
  remove: Removal
  removeInSearch?: Removal
  /** Withdraws a proposed change. */
  withdraw: Removal
  search: Link & { hint: string; clearSearches: boolean; empty: string; hasAddButton?: true }
  add: string
  empty?: string
}

const withdrawal = (send: Removal['send']): Removal => ({
  question: { content: '删除后不可恢复，确认删除吗' },
  send,
  done: '删除成功',
})

function recordKind(pid: 0 | -1) {
  const removal = (send: Removal['send']): Removal => ({
    question: { title: '温馨提示', content: '删除后将不能恢复，确认删除吗？', confirmText: '确认' },
    send,
    done: '已删除',
  })
  const { waiting, accepted, refused } = RecordReviewState
  return {
    states: RecordReviewState,
    tabs: [
      { name: '待入库', filter: { state: waiting }, countName: 'pendingNo' },
      { name: '已入库', filter: { state: accepted }, countName: 'reviewedNo' },
      { name: '发布审核失败', filter: { state: refused }, countName: 'rejectNo' },
      { name: '修改中', filter: { isUpdate: 1 } },
    ],
    load: (form, userId, filter) => call('GET', library_list, { ...form, ...filter, pid, userId }),
    loadCounts: () => call('GET', library_count, { pid }),
    remove: removal((id) => call('POST', recordLibrary_delete, { id }, true)),
    removeInSearch: removal((id) => call('POST', library_save, { id, isDeleted: 1 }, true)),
    withdraw: withdrawal((id) => call('POST', recordLibrary_conceal, { id }, true)),
  } satisfies Partial<ListKind<RecordEntry, keyof RecordReviewCounts>>
}
const recordSearch = {
  to: 'myPost/postedSearch/index',
  clearSearches: true,
  empty: '暂未发布',
  hasAddButton: true,
} as const

export const records: ListKind<RecordEntry, keyof RecordReviewCounts> = {
  ...recordKind(0),
  name: recordTitle,
  facts: (record) => [
    { icon: 'ysj', text: bilingualArtistText(record) },
    { icon: 'fxsj', text: record.fieldMap?.Issue_date },
  ],
  to: 'library/detail/index',
  correction: {
    infoEndpoint: library_info,
    inReviewState: RecordReviewState.waiting,
    inReviewMessage: '该唱片正在审核中，无法编辑',
    formRoute: 'myPost/release/index',
  },
  search: { ...recordSearch, hint: '搜索唱片', query: { type: 1 } },
  add: '发布唱片',
}

export const versions: ListKind<RecordEntry, keyof RecordReviewCounts> = {
  ...recordKind(-1),
  name: chineseFirstTitle,
  facts: () => [],
  details(version) {
    const { mainFacts, otherFacts } = versionFacts(version)
    return [...mainFacts, ...otherFacts]
  },
  to: 'library/version/index',
  correction: {
    infoEndpoint: library_info,
    inReviewState: RecordReviewState.waiting,
    inReviewMessage: '该唱片版本正在审核中，无法编辑',
    formRoute: 'myPost/version/index',
  },
  search: { ...recordSearch, hint: '搜索版本', query: { type: 2 } },
  add: '发布版本',
}

export const artists: ListKind<SingerStar, keyof ReviewCounts> = {
  states: ArtistReviewState,
  tabs: [
    { name: '待入库', filter: { state: ArtistReviewState.waiting }, countName: 'checkingNo' },
    { name: '已入库', filter: { state: ArtistReviewState.accepted }, countName: 'checkSuccessNo' },
    { name: '发布审核失败', filter: { state: ArtistReviewState.refused }, countName: 'checkFailNo' },
    { name: '修改中', filter: { isUpdate: 1 } },
  ],
  load: (form, uid, filter) => call('GET', singer_list, { ...form, ...filter, uid }),
  loadCounts: () => call('GET', singer_count),
  name: artistTitle,
  facts: ({ fieldMap }) => [
    { icon: 'yuz', text: firstItemNames(fieldMap?.languages, 1) },
    { icon: 'yylx', text: firstItemNames(fieldMap?.music_type, 1, bothNames) },
  ],
  isPerson: true,
  to: 'library/artistDetail/index',
  correction: {
    infoEndpoint: singer_info,
    inReviewState: ArtistReviewState.waiting,
    inReviewMessage: '该艺人正在审核中，无法编辑',
    formRoute: 'myPost/artist/index',
  },
  remove: {
    question: { title: '', content: '确定删除该艺术家？' },
    send: (id) => call('POST', singer_delete, { id }, true),
    done: '删除成功',
  },
  withdraw: withdrawal((id) => call('POST', star_conceal, { id }, true)),
  search: { hint: '搜索艺术家', to: 'myPost/artistSearch/index', clearSearches: false, empty: '暂无数据' },
  add: '发布艺术家',
  empty: '暂未发布艺术家',
}
