/** Filters and sort orders of the catalogue lists. Missing and empty parameters don't filter, except `pid`. */
import { type CatalogueFilter, RatingBindType } from '../../src/types/catalogue'
import type { StoredRecord, StoredArtist } from './catalogue'
import type { ApiRequest } from '../endpoints'
import { artistsOf } from './catalogue'
import type { Entries, ReviewedEntry } from './entries'

type Fields = Partial<Record<string, string>>
type Filter<Entry> = (entry: Entry) => boolean

/** Returns the dictionary item ids in a stored field, which holds one item or a list as JSON. */
function dictionaryIds(text: string): number[] {
  if (!/^[[{]/.test(text)) return []
  return [JSON.parse(text) as { id: number } | { id: number }[]].flat().map(({ id }) => id)
}

/** Dictionary items are compared by id. With `isLike`, other values match by prefix: "2024" finds "2024-03". */
function matchesFilter(fields: Fields, { type, value, isLike, isMultiple }: CatalogueFilter): boolean {
  const field = fields[type] ?? ''
  const filterValues = isMultiple ? [value].flat() : [value]
  const ids = dictionaryIds(field)
  return filterValues.some(
    (it) =>
      ids.includes(Number(it)) || (isLike && ids.length === 0 ? field.startsWith(String(it)) : field === String(it)),
  )
}

/** Applies `selectTypeList`, the filters chosen in the app. Entries without a value are ignored. */
function byFilterList(request: ApiRequest): Filter<{ fieldMap: Fields }> {
  const filters = (request.json<CatalogueFilter[]>('selectTypeList') ?? []).filter(
    ({ value }) => value !== undefined && value !== '',
  )
  return ({ fieldMap }) => filters.every((entry) => matchesFilter(fieldMap, entry))
}

const anyContains = (words: string) => (texts: (string | undefined)[]) =>
  texts.some((text) => text?.toLowerCase().includes(words))

/** Searches the title, its translations and the artists' names. */
function bySearch(request: ApiRequest): Filter<StoredRecord> {
  const matchesSearch = anyContains(request.text('search').trim().toLowerCase())
  return (record) =>
    matchesSearch([record.title, record.fieldMap.chineseName, record.fieldMap.englishName]) ||
    artistsOf(record).some((it) => matchesSearch([it.starName, it.artist_chinese_name, it.artist_english_name]))
}

/** `starId` is a single id, a list, or a list as text. */
function byArtist(request: ApiRequest): Filter<StoredRecord> {
  const artistIds = request.text('starId').match(/\d+/g)?.map(Number)
  return (record) => !artistIds || artistsOf(record).some(({ id }) => artistIds.includes(Number(id)))
}

/**
 * `pid` is an album's id for its versions, or -1 for all versions. Without it, only albums match. `nullPid=1` returns
 * both.
 */
function byParent(request: ApiRequest): Filter<StoredRecord> {
  if (request.number('nullPid') === 1) return () => true
  const parentId = request.number('pid')
  return ({ pid }) => (parentId === -1 ? pid !== 0 : pid === parentId)
}

/**
 * Accepted entries are visible to everyone. Authors also see their other entries: all of them in their own list, and
 * pending ones if the request has `isFailed=1`, so that a new album can refer to an artist who is still under review.
 */
export function visibilityFilter<Entry extends ReviewedEntry>(
  request: ApiRequest,
  entries: Entries<Entry>,
  authorId = 0,
): Filter<Entry> {
  const state = request.text('state')
  const includesPending = request.number('isFailed') === 1
  return (entry) => {
    if (state && entry.state !== Number(state)) return false
    if (authorId && entry.userId !== authorId) return false
    if (entries.isAccepted(entry)) return true
    return (
      entry.userId === request.user?.id && (authorId > 0 || (includesPending && entry.state === entries.states.waiting))
    )
  }
}

/**
 * Entries to which the other filters apply: the visible ones, newest first if they are limited to an author, or with
 * `isUpdate` the user's proposals.
 */
function visibleEntries<Entry extends ReviewedEntry>(
  request: ApiRequest,
  entries: Entries<Entry>,
  authorId: number,
): readonly Entry[] {
  if (request.number('isUpdate') === 1) return entries.proposalsOf(request.requireUser().id)
  const entriesForUser = [...entries.values()].filter(visibilityFilter(request, entries, authorId))
  return authorId ? entriesForUser.reverse() : entriesForUser
}

function sortRecords(request: ApiRequest, records: StoredRecord[]): StoredRecord[] {
  if (request.text('orderField') !== 'Issue_date') return records
  return records.sort((a, b) => (b.fieldMap.Issue_date ?? '').localeCompare(a.fieldMap.Issue_date ?? ''))
}

export function filterRecords(
  request: ApiRequest,
  candidates = visibleEntries(request, request.world.catalogue.records, request.number('userId')),
): StoredRecord[] {
  const year = request.text('yearIssue')
  const filters = [byParent, byFilterList, bySearch, byArtist].map((test) => test(request))
  return sortRecords(
    request,
    candidates.filter((record) => (!year || record.yearIssue === year) && filters.every((test) => test(record))),
  )
}

export function filterArtists(request: ApiRequest): StoredArtist[] {
  const matchesFilters = byFilterList(request)
  const matchesSearch = anyContains(request.text('search').trim().toLowerCase())
  return visibleEntries(request, request.world.catalogue.artists, request.number('uid')).filter((artist) => {
    const { artist_chinese_name, artist_english_name, other_translated_names } = artist.fieldMap
    return (
      matchesFilters(artist) &&
      matchesSearch([artist.starName, artist_chinese_name, artist_english_name, other_translated_names])
    )
  })
}

const ANY_FIELD = 0
const ARTIST_NAME = 1

/** Filters the versions that a user has or wants by search text, year, genre and format, and sorts them by rating. */
export function filterShelf(request: ApiRequest, versions: StoredRecord[]): StoredRecord[] {
  const { ratings, catalogue } = request.world
  const matchesSearch = anyContains(request.text('searchName').trim().toLowerCase())
  const searchType = request.number('searchType')
  const matchesTitle = ({ title, fieldMap }: StoredRecord) =>
    matchesSearch([title, fieldMap.chineseName, fieldMap.englishName])
  const matchesArtist = (record: StoredRecord) =>
    artistsOf(record).some((it) => matchesSearch([it.starName, it.artist_chinese_name, it.artist_english_name]))
  const includesItem = (field: string | undefined, id: number) => !id || dictionaryIds(field ?? '').includes(id)
  const filtered = versions.filter(
    (it) =>
      (searchType === ANY_FIELD
        ? matchesTitle(it) || matchesArtist(it)
        : searchType === ARTIST_NAME
          ? matchesArtist(it)
          : matchesTitle(it)) &&
      (it.fieldMap.Issue_date ?? '').startsWith(request.text('libraryYear')) &&
      includesItem(
        it.fieldMap.music_type ?? catalogue.records.get(it.pid)?.fieldMap.music_type,
        request.number('musicStyle'),
      ) &&
      includesItem(it.fieldMap.album_properties, request.number('libraryLabel')),
  )
  const sort = request.text('scoreSort')
  const score = ({ id }: StoredRecord) => ratings.average(RatingBindType.version, id) ?? 0
  return sort ? filtered.sort((a, b) => (score(a) - score(b)) * (sort === 'asc' ? 1 : -1)) : filtered
}
