/** Formats the names of records and artists for display. */
import type { Id } from '@/types/account'
import type { RecordEntry, Artist, StarRef } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import { joinNonEmpty, nonEmptyTexts } from './entryTexts'

type NamedEntry = Partial<Pick<RecordEntry, 'title' | 'star' | 'fieldMap'>>

/**
 * Names of an entry, a product or a track: the main one is the `title`. `otherNames` follow in lighter type, each after
 * a "/".
 */
export interface EntryTitle {
  title: string
  otherNames: string[]
}

const toEntryTitle = (title = '', ...otherNames: (string | undefined)[]): EntryTitle => ({
  title,
  otherNames: nonEmptyTexts(otherNames),
})

export const mainTitleOnly = ({ title }: NamedEntry) => toEntryTitle(title)
/** For places with room for only one name besides the main one. */
export const otherRecordName = ({ fieldMap }: NamedEntry) => fieldMap?.englishName || fieldMap?.chineseName
export const otherArtistName = (names: Partial<StarRef>) => names.artist_english_name || names.artist_chinese_name

export const recordTitle = ({ title, fieldMap }: NamedEntry) =>
  toEntryTitle(title, fieldMap?.englishName, fieldMap?.chineseName)
export const chineseFirstTitle = ({ title, fieldMap }: NamedEntry) =>
  toEntryTitle(title, fieldMap?.chineseName, fieldMap?.englishName)
export const versionTitle = ({ title, fieldMap }: NamedEntry) =>
  toEntryTitle(title, fieldMap?.englishName || fieldMap?.chineseName)

/** Artist name for display. Without `id`, the artist isn't in the catalogue and has no page. */
export interface ArtistLink {
  name: string
  id?: Id
}

/** Parses an artist in the credits: "A/B/12" is the artist "A/B" with the id 12. */
export function parseCreditedArtist(text: string): ArtistLink {
  const separatorIndex = text.lastIndexOf('/')
  return separatorIndex < 0
    ? { name: text }
    : { name: text.slice(0, separatorIndex), id: text.slice(separatorIndex + 1) }
}

/** Artists of an entry, main artist first. */
export const artistsOf = ({ star }: NamedEntry) => listFromJson<StarRef>(star)

export const artistNames = (entry: NamedEntry) =>
  artistsOf(entry)
    .map(({ starName }) => starName)
    .join('、')

export const fullArtistName = (star: StarRef) =>
  joinNonEmpty([star.starName, star.artist_english_name, star.artist_chinese_name], '/')

/** Artists separated by "、", each with one other name: the English name, or else the Chinese one. */
export const starObjText = (stars: StarRef[]) =>
  stars
    .map((star) => joinNonEmpty([star.starName, star.artist_english_name || star.artist_chinese_name], '/'))
    .join('、')
/** Main artist of an entry, with one other name: "林夏/Summer Lin". */
export const mainArtistText = (entry: NamedEntry) => starObjText(artistsOf(entry).slice(0, 1))

export const artistTitle = ({ starName, fieldMap }: Pick<Artist, 'starName' | 'fieldMap'>) =>
  toEntryTitle(starName, fieldMap?.artist_english_name, fieldMap?.artist_chinese_name)

export const toArtistRef = ({ id, starName, fieldMap }: Pick<Artist, 'id' | 'starName' | 'fieldMap'>): StarRef => ({
  id,
  starName,
  artist_chinese_name: fieldMap?.artist_chinese_name,
  artist_english_name: fieldMap?.artist_english_name,
})

/** Main name and English name: "林夏/Summer Lin". */
export const shortArtistName = ({ starName, fieldMap }: Pick<Artist, 'starName' | 'fieldMap'>) =>
  joinNonEmpty([starName, fieldMap?.artist_english_name], '/')
export const shortRecordName = ({ title, fieldMap }: NamedEntry) => joinNonEmpty([title, fieldMap?.englishName], '/')

/** Main artist in two languages: a Chinese name is followed by the English one, any other name by the Chinese one. */
export function bilingualArtistText(entry: NamedEntry): string {
  const [star] = artistsOf(entry)
  if (!star) return ''
  const isChinese = /[\u4e00-\u9fa5]/.test(star.starName)
  return joinNonEmpty([star.starName, isChinese ? star.artist_english_name : star.artist_chinese_name], '/')
}
