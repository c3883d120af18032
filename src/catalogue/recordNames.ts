/** Formats the names of records and artists for display. Absent names leave no "/" behind. */
import type { Id } from '@/types/account'
import type { RecordEntry, SingerStar, StarRef } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import { joined } from './entryTexts'

type Named = Partial<Pick<RecordEntry, 'title' | 'star' | 'fieldMap'>>

/** Main name of a record, and the names that follow it in lighter type after a "/". */
export interface RecordTitle {
  title: string
  otherNames: string[]
}

const toRecordTitle = (title = '', ...others: (string | undefined)[]): RecordTitle => ({
  title,
  otherNames: others.flatMap((it) => it || []),
})

export const mainTitle = ({ title }: Named) => toRecordTitle(title)
/** The one other name that fits on a small tile: the English name, or else the Chinese one. */
export const otherTitle = ({ fieldMap }: Named) => fieldMap?.englishName || fieldMap?.chineseName
export const otherStarName = (names: Partial<StarRef>) => names.artist_english_name || names.artist_chinese_name

export const recordTitle = ({ title, fieldMap }: Named) =>
  toRecordTitle(title, fieldMap?.englishName, fieldMap?.chineseName)
export const chineseFirstTitle = ({ title, fieldMap }: Named) =>
  toRecordTitle(title, fieldMap?.chineseName, fieldMap?.englishName)
/** Lists of versions show only one other name: the English name, or else the Chinese one. */
export const versionTitle = ({ title, fieldMap }: Named) =>
  toRecordTitle(title, fieldMap?.englishName || fieldMap?.chineseName)

/** Artist name for display; without `id` if the artist isn't in the catalogue. */
export interface ArtistLink {
  name: string
  id?: Id
}

/** Parses an artist in the credits: "A/B/12" is the artist "A/B" with the id 12. */
export function creditedArtist(text: string): ArtistLink {
  const separatorIndex = text.lastIndexOf('/')
  return separatorIndex < 0
    ? { name: text }
    : { name: text.slice(0, separatorIndex), id: text.slice(separatorIndex + 1) }
}

/** Artists of an entry, main artist first. */
export const starsOf = ({ star }: Named) => listFromJson<StarRef>(star)

export const starNames = (entry: Named) =>
  starsOf(entry)
    .map(({ starName }) => starName)
    .join('、')

export const starText = (star: StarRef) =>
  joined([star.starName, star.artist_english_name, star.artist_chinese_name], '/')

/** Several artists in one line, each with one other name: the English name, or else the Chinese one. */
export const starObjText = (stars: StarRef[]) =>
  stars.map((star) => joined([star.starName, star.artist_english_name || star.artist_chinese_name], '/')).join('、')
/** Main artist of an entry, for list rows. */
export const artistLine = (entry: Named) => starObjText(starsOf(entry).slice(0, 1))

export const artistTitle = ({ starName, fieldMap }: Pick<SingerStar, 'starName' | 'fieldMap'>) =>
  toRecordTitle(starName, fieldMap?.artist_english_name, fieldMap?.artist_chinese_name)

export const starRefOf = ({ id, starName, fieldMap }: Pick<SingerStar, 'id' | 'starName' | 'fieldMap'>): StarRef => ({
  id,
  starName,
  artist_chinese_name: fieldMap?.artist_chinese_name,
  artist_english_name: fieldMap?.artist_english_name,
})

/** Short names for chips: the main name and the English one, as there is no room for more. */
export const starTag = ({ starName, fieldMap }: Pick<SingerStar, 'starName' | 'fieldMap'>) =>
  joined([starName, fieldMap?.artist_english_name], '/')
export const recordTag = ({ title, fieldMap }: Named) => joined([title, fieldMap?.englishName], '/')

/** Main artist in two languages: a Chinese name is followed by the English one, any other name by the Chinese one. */
export function bilingualArtist(entry: Named): string {
  const [star] = starsOf(entry)
  if (!star) return ''
  const isChinese = /[\u4e00-\u9fa5]/.test(star.starName)
  return joined([star.starName, isChinese ? star.artist_english_name : star.artist_chinese_name], '/')
}
