/** Filters and sort orders of the catalogue lists. Missing and empty parameters don't filter, except `pid`. */
import { type FilterEntry, RatingBindType } from '../../src/types/catalogue'
import type { StoredRecord, StoredArtist } from './catalogue'
import type { Asked } from '../answer'
import { artistsOf } from './catalogue'
import type { Entries, Reviewed } from './entries'

type Fields = Partial<Record<string, string>>
type Test<Entry> = (entry: Entry) => boolean

/** Returns the dictionary item ids in a stored field, which holds one item or a list as JSON. */
function idsIn(text: string): number[] {
  if (!/^[[{]/.test(text)) return []
  return [JSON.parse(text) as { id: number } | { id: number }[]].flat().map(({ id }) => id)
}

/** Dictionary items are compared by id. With `isLike`, other values match by prefix: "2024" finds "2024-03". */
function matches(fields: Fields, { type, value, isLike, isMultiple }: FilterEntry): boolean {
  const field = fields[type] ?? ''
  const wanted = isMultiple ? [value].flat() : [value]
  const ids = idsIn(field)
  return wanted.some(
    (it) =>
      ids.includes(Number(it)) || (isLike && ids.length === 0 ? field.startsWith(String(it)) : field === String(it)),
  )
}

/** Applies `selectTypeList`, the filters chosen in the app. Entries without a value are ignored. */
function byFilterList(asked: Asked): Test<{ fieldMap: Fields }> {
  const list = (asked.json<FilterEntry[]>('selectTypeList') ?? []).filter(
    ({ value }) => value !== undefined && value !== '',
  )
  return ({ fieldMap }) => list.every((entry) => matches(fieldMap, entry))
}

const contains = (words: string) => (texts: (string | undefined)[]) =>
  texts.some((text) => text?.toLowerCase().includes(words))

/** Searches the title, its translations and the artists' names. */
function bySearch(asked: Asked): Test<StoredRecord> {
  const found = contains(asked.text('search').trim().toLowerCase())
  return (record) =>
    found([record.title, record.fieldMap.chineseName, record.fieldMap.englishName]) ||
    artistsOf(record).some((it) => found([it.starName, it.artist_chinese_name, it.artist_english_name]))
}

/** `starId` is a single id, a list, or a list as text. */
function byArtist(asked: Asked): Test<StoredRecord> {
  const wanted = asked.text('starId').match(/\d+/g)?.map(Number)
  return (record) => !wanted || artistsOf(record).some(({ id }) => wanted.includes(Number(id)))
}

/**
 * `pid` is an album's id for its versions, or -1 for all versions. Without it, only albums match. `nullPid=1` returns
 * both.
 */
function byParent(asked: Asked): Test<StoredRecord> {
  if (asked.number('nullPid') === 1) return () => true
  const wanted = asked.number('pid')
  return ({ pid }) => (wanted === -1 ? pid !== 0 : pid === wanted)
}

/**
 * Accepted entries are visible to everyone. Authors also see their other entries: all of them in their own list, and
 * pending ones if the request has `isFailed=1`, so that a new album can refer to an artist who is still under review.
 */
export function inSight<Entry extends Reviewed>(asked: Asked, entries: Entries<Entry>, author = 0): Test<Entry> {
  const state = asked.text('state')
  const isPicker = asked.number('isFailed') === 1
  return (entry) => {
    if (state && entry.state !== Number(state)) return false
    if (author && entry.userId !== author) return false
    if (entries.isAccepted(entry)) return true
    return entry.userId === asked.user?.id && (author > 0 || (isPicker && entry.state === entries.states.waiting))
  }
}

/**
 * Entries that a list starts from: the visible ones, newest first in an author's own list; with `isUpdate`, the user's
 * proposals.
 */
function listed<Entry extends Reviewed>(asked: Asked, entries: Entries<Entry>, author: number): readonly Entry[] {
  if (asked.number('isUpdate') === 1) return entries.proposalsOf(asked.signedIn().id)
  const found = [...entries.values()].filter(inSight(asked, entries, author))
  return author ? found.reverse() : found
}

function ordered(asked: Asked, records: StoredRecord[]): StoredRecord[] {
  if (asked.text('orderField') !== 'Issue_date') return records
  return records.sort((a, b) => (b.fieldMap.Issue_date ?? '').localeCompare(a.fieldMap.Issue_date ?? ''))
}

export function wantedRecords(
  asked: Asked,
  from = listed(asked, asked.world.catalogue.records, asked.number('userId')),
): StoredRecord[] {
  const year = asked.text('yearIssue')
  const tests = [byParent, byFilterList, bySearch, byArtist].map((test) => test(asked))
  return ordered(
    asked,
    from.filter((record) => (!year || record.yearIssue === year) && tests.every((test) => test(record))),
  )
}

export function wantedArtists(asked: Asked): StoredArtist[] {
  const passes = byFilterList(asked)
  const found = contains(asked.text('search').trim().toLowerCase())
  return listed(asked, asked.world.catalogue.artists, asked.number('uid')).filter((artist) => {
    const { artist_chinese_name, artist_english_name, other_translated_names } = artist.fieldMap
    return passes(artist) && found([artist.starName, artist_chinese_name, artist_english_name, other_translated_names])
  })
}

const AnyField = 0
const ArtistName = 1

/** Filters the versions that a user has or wants by search text, year, genre and format, and sorts them by rating. */
export function wantedOnShelf(asked: Asked, versions: StoredRecord[]): StoredRecord[] {
  const { ratings, catalogue } = asked.world
  const found = contains(asked.text('searchName').trim().toLowerCase())
  const searchType = asked.number('searchType')
  const isNamed = ({ title, fieldMap }: StoredRecord) => found([title, fieldMap.chineseName, fieldMap.englishName])
  const isBy = (record: StoredRecord) =>
    artistsOf(record).some((it) => found([it.starName, it.artist_chinese_name, it.artist_english_name]))
  const holds = (field: string | undefined, id: number) => !id || idsIn(field ?? '').includes(id)
  const wanted = versions.filter(
    (it) =>
      (searchType === AnyField ? isNamed(it) || isBy(it) : searchType === ArtistName ? isBy(it) : isNamed(it)) &&
      (it.fieldMap.Issue_date ?? '').startsWith(asked.text('libraryYear')) &&
      holds(it.fieldMap.music_type ?? catalogue.records.get(it.pid)?.fieldMap.music_type, asked.number('musicStyle')) &&
      holds(it.fieldMap.album_properties, asked.number('libraryLabel')),
  )
  const sort = asked.text('scoreSort')
  const score = ({ id }: StoredRecord) => ratings.average(RatingBindType.version, id) ?? 0
  return sort ? wanted.sort((a, b) => (score(a) - score(b)) * (sort === 'asc' ? 1 : -1)) : wanted
}
