/** Filters and sort orders of the catalogue lists. Missing and empty parameters don't filter, except `pid`. */
import { type CatalogueFilter, RatingBindType } from '../../src/types/catalogue'
import type { StoredRecord, StoredArtist } from './catalogue'
import type { ApiRequest } from '../endpoints'
import { artistsOf } from './catalogue'
import type { Entries, ReviewedEntry } from './entries'

type Fields = Partial<Record<string, string>>
type Filter<Entry> = (entry: Entry) => boolean

/** Returns the ids of the dictionary items in a stored field: one item or a list as JSON. Other texts contain none. */
function dictionaryIds(text: string): number[] {
  if (!/^[[{]/.test(text)) return []
  return [JSON.parse(text) as { id: number } | { id: number }[]].flat().map(({ id }) => id)
}

/** Compares dictionary items by id and other values as text. With `isLike`, the text "2024" also matches "2024-03". */
function matchesFilter(fields: Fields, { type, value, isLike, isMultiple }: CatalogueFilter): boolean {
  const field = fields[type] ?? ''
  const filterValues = isMultiple ? [value].flat() : [value]
  const ids = dictionaryIds(field)
  return filterValues.some(
    (filterValue) =>
      ids.includes(Number(filterValue)) ||
      (isLike && ids.length === 0 ? field.startsWith(String(filterValue)) : field === String(filterValue)),
  )
}

/** Applies `selectTypeList`, the filters chosen in the app. */
function byFilterList(request: ApiRequest): Filter<{ fieldMap: Fields }> {
  const filters = (request.json<CatalogueFilter[]>('selectTypeList') ?? []).filter(
    ({ value }) => value !== undefined && value !== '',
  )
  return ({ fieldMap }) => filters.every((filter) => matchesFilter(fieldMap, filter))
}

/** Returns a function that checks whether any of the given texts contains `search`, which must be in lower case. */
const anyContains = (search: string) => (texts: (string | undefined)[]) =>
  texts.some((text) => text?.toLowerCase().includes(search))

function bySearch(request: ApiRequest): Filter<StoredRecord> {
  const matchesSearch = anyContains(request.text('search').trim().toLowerCase())
  return (record) =>
    matchesSearch([record.title, record.fieldMap.chineseName, record.fieldMap.englishName]) ||
    artistsOf(record).some((it) => matchesSearch([it.starName, it.artist_chinese_name, it.artist_english_name]))
}

/** `starId` is the id of one artist or an array of ids. */
function byArtist(request: ApiRequest): Filter<StoredRecord> {
  const artistIds = request.text('starId').match(/\d+/g)?.map(Number)
  return (record) => !artistIds || artistsOf(record).some(({ id }) => artistIds.includes(Number(id)))
}

/**
 * `pid` is an album's id for its versions, -1 for all versions, or absent for albums. `nullPid=1` returns albums and
 * versions.
 */
function byParent(request: ApiRequest): Filter<StoredRecord> {
  if (request.number('nullPid') === 1) return () => true
  const parentId = request.number('pid')
  return ({ pid }) => (parentId === -1 ? pid !== 0 : pid === parentId)
}

/**
 * Returns a filter for the entries that the current user may see, limited to one author and one `state` if given. Users
 * see all accepted entries. The list of their own entries also contains those that aren't accepted. `isFailed=1` adds
 * their pending entries to other lists, so that a new album can refer to an artist who is still under review.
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
 * Returns the visible entries, those of a single author newest first. With `isUpdate=1`, returns the changes that the
 * user has proposed instead.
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

/** Sorts by release date, latest first, if the request has `orderField=Issue_date`. */
function sortRecords(request: ApiRequest, records: StoredRecord[]): StoredRecord[] {
  if (request.text('orderField') !== 'Issue_date') return records
  return records.sort((a, b) => (b.fieldMap.Issue_date ?? '').localeCompare(a.fieldMap.Issue_date ?? ''))
}

export function filterRecords(
  request: ApiRequest,
  candidates = visibleEntries(request, request.world.catalogue.records, request.number('userId')),
): StoredRecord[] {
  const year = request.text('yearIssue')
  const filters = [byParent, byFilterList, bySearch, byArtist].map((createFilter) => createFilter(request))
  return sortRecords(
    request,
    candidates.filter((record) => (!year || record.yearIssue === year) && filters.every((matches) => matches(record))),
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

/** Values of `searchType`. Any other value searches the titles only. */
const SEARCH_EVERYWHERE = 0
const SEARCH_ARTISTS = 1

export function filterShelf(request: ApiRequest, versions: StoredRecord[]): StoredRecord[] {
  const { ratings, catalogue } = request.world
  const matchesSearch = anyContains(request.text('searchName').trim().toLowerCase())
  const searchType = request.number('searchType')
  const matchesTitle = ({ title, fieldMap }: StoredRecord) =>
    matchesSearch([title, fieldMap.chineseName, fieldMap.englishName])
  const matchesArtist = (record: StoredRecord) =>
    artistsOf(record).some((it) => matchesSearch([it.starName, it.artist_chinese_name, it.artist_english_name]))
  const includesItem = (field: string | undefined, id: number) => !id || dictionaryIds(field ?? '').includes(id)
  const isFound = (version: StoredRecord) => {
    if (searchType === SEARCH_EVERYWHERE) return matchesTitle(version) || matchesArtist(version)
    return searchType === SEARCH_ARTISTS ? matchesArtist(version) : matchesTitle(version)
  }
  const filtered = versions.filter(
    (it) =>
      isFound(it) &&
      (it.fieldMap.Issue_date ?? '').startsWith(request.text('libraryYear')) &&
      includesItem(
        it.fieldMap.music_type ?? catalogue.records.get(it.pid)?.fieldMap.music_type,
        request.number('musicStyle'),
      ) &&
      includesItem(it.fieldMap.album_properties, request.number('libraryLabel')),
  )
  const ratingOrder = request.text('scoreSort')
  const averageRating = ({ id }: StoredRecord) => ratings.average(RatingBindType.version, id) ?? 0
  if (ratingOrder === 'asc') return filtered.sort((a, b) => averageRating(a) - averageRating(b))
  if (ratingOrder) return filtered.sort((a, b) => averageRating(b) - averageRating(a))
  return filtered
}
