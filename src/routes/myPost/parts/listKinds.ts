/** Settings for the lists of albums, versions and artists that the user has added to the catalogue. */
import type { CorrectionOptions } from '@/catalogue/openCorrection'
import { formatBothNames, versionFacts } from '@/catalogue/entryTexts'
import {
  artistTitle,
  bilingualArtistText,
  chineseFirstTitle,
  recordTitle,
  type EntryTitle,
} from '@/catalogue/recordNames'
import { factIcons, firstItemNames, type RowFact } from '@/catalogue/rowFacts'
import { call } from '@/kit/http'
import type { Link } from '@/kit/pages'
import type { RecordEntry, Artist } from '@/types/catalogue'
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
import type { ReviewListOptions } from '@/utils/useReviewList'

export type Entry = Pick<RecordEntry | Artist, 'id' | 'pic' | 'state' | 'failedMsg' | 'updator' | 'userId'>

type EntryFilter = {
  /** Review state. */
  state?: number
  /** 1: only the user's proposed changes. */
  isUpdate?: 1
  search?: string
}

export interface ListKind<Row extends Entry, CountName extends string = string> extends ReviewListOptions<
  Row,
  EntryFilter,
  CountName
> {
  reviewStates: Record<'waiting' | 'accepted' | 'refused', number>
  title: (entry: Row) => EntryTitle
  facts: (entry: Row) => RowFact[]
  /** Facts that may need more than one line. */
  details?: (entry: Row) => string[]
  /** Shows the pictures as portraits. */
  isPerson?: boolean
  /** Page that shows an accepted entry. */
  entryRoute: string
  /** How the form opens for an accepted entry. Its `formRoute` is also used for other entries and for new ones. */
  correction: CorrectionOptions
  /** Deletes an entry that hasn't been accepted. */
  removal: Removal
  /** Used instead of `removal` in search results. */
  removalInSearch?: Removal
  /** Withdraws a proposed change. */
  withdrawal: Removal
  search: Link & { hint: string; searchesOnClear: boolean; emptyText: string; hasAddButton?: true }
  addLabel: string
  emptyText?: string
}

const createWithdrawal = (send: Removal['send']): Removal => ({
  confirmation: { content: '删除后不可恢复，确认删除吗' },
  send,
  successMessage: '删除成功',
})

/** Settings that albums (`pid` 0) and versions (`pid` -1) share. */
function recordListKind(pid: 0 | -1) {
  const createRemoval = (send: Removal['send']): Removal => ({
    confirmation: { title: '温馨提示', content: '删除后将不能恢复，确认删除吗？', confirmText: '确认' },
    send,
    successMessage: '已删除',
  })
  const { waiting, accepted, refused } = RecordReviewState
  return {
    reviewStates: RecordReviewState,
    tabs: [
      { name: '待入库', filter: { state: waiting }, countName: 'pendingNo' },
      { name: '已入库', filter: { state: accepted }, countName: 'reviewedNo' },
      { name: '发布审核失败', filter: { state: refused }, countName: 'rejectNo' },
      { name: '修改中', filter: { isUpdate: 1 } },
    ],
    load: (pageFields, userId, filter) => call('GET', library_list, { ...pageFields, ...filter, pid, userId }),
    loadCounts: () => call('GET', library_count, { pid }),
    removal: createRemoval((id) => call('POST', recordLibrary_delete, { id }, { showLoading: true })),
    removalInSearch: createRemoval((id) => call('POST', library_save, { id, isDeleted: 1 }, { showLoading: true })),
    withdrawal: createWithdrawal((id) => call('POST', recordLibrary_conceal, { id }, { showLoading: true })),
  } satisfies Partial<ListKind<RecordEntry, keyof RecordReviewCounts>>
}
/** Settings for the search page of albums and versions. Its parameter `type` is 1 for albums and 2 for versions. */
const recordSearch = {
  to: 'myPost/postedSearch/index',
  searchesOnClear: true,
  emptyText: '暂未发布',
  hasAddButton: true,
} as const

export const albumListKind: ListKind<RecordEntry, keyof RecordReviewCounts> = {
  ...recordListKind(0),
  title: recordTitle,
  facts: (record) => [
    { icon: factIcons.artist, text: bilingualArtistText(record) },
    { icon: factIcons.releaseDate, text: record.fieldMap?.Issue_date },
  ],
  entryRoute: 'library/detail/index',
  correction: {
    infoEndpoint: library_info,
    inReviewState: RecordReviewState.waiting,
    inReviewMessage: '该唱片正在审核中，无法编辑',
    formRoute: 'myPost/release/index',
  },
  search: { ...recordSearch, hint: '搜索唱片', query: { type: 1 } },
  addLabel: '发布唱片',
}

export const versionListKind: ListKind<RecordEntry, keyof RecordReviewCounts> = {
  ...recordListKind(-1),
  title: chineseFirstTitle,
  facts: () => [],
  details(version) {
    const { mainFacts, otherFacts } = versionFacts(version)
    return [...mainFacts, ...otherFacts]
  },
  entryRoute: 'library/version/index',
  correction: {
    infoEndpoint: library_info,
    inReviewState: RecordReviewState.waiting,
    inReviewMessage: '该唱片版本正在审核中，无法编辑',
    formRoute: 'myPost/version/index',
  },
  search: { ...recordSearch, hint: '搜索版本', query: { type: 2 } },
  addLabel: '发布版本',
}

export const artistListKind: ListKind<Artist, keyof ReviewCounts> = {
  reviewStates: ArtistReviewState,
  tabs: [
    { name: '待入库', filter: { state: ArtistReviewState.waiting }, countName: 'checkingNo' },
    { name: '已入库', filter: { state: ArtistReviewState.accepted }, countName: 'checkSuccessNo' },
    { name: '发布审核失败', filter: { state: ArtistReviewState.refused }, countName: 'checkFailNo' },
    { name: '修改中', filter: { isUpdate: 1 } },
  ],
  load: (pageFields, uid, filter) => call('GET', singer_list, { ...pageFields, ...filter, uid }),
  loadCounts: () => call('GET', singer_count),
  title: artistTitle,
  facts: ({ fieldMap }) => [
    { icon: factIcons.language, text: firstItemNames(fieldMap?.languages, 1) },
    { icon: factIcons.genre, text: firstItemNames(fieldMap?.music_type, 1, formatBothNames) },
  ],
  isPerson: true,
  entryRoute: 'library/artistDetail/index',
  correction: {
    infoEndpoint: singer_info,
    inReviewState: ArtistReviewState.waiting,
    inReviewMessage: '该艺人正在审核中，无法编辑',
    formRoute: 'myPost/artist/index',
  },
  removal: {
    confirmation: { title: '', content: '确定删除该艺术家？' },
    send: (id) => call('POST', singer_delete, { id }, { showLoading: true }),
    successMessage: '删除成功',
  },
  withdrawal: createWithdrawal((id) => call('POST', star_conceal, { id }, { showLoading: true })),
  search: { hint: '搜索艺术家', to: 'myPost/artistSearch/index', searchesOnClear: false, emptyText: '暂无数据' },
  addLabel: '发布艺术家',
  emptyText: '暂未发布艺术家',
}
