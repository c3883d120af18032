/** How the catalogue's pages write the names of records and artists. A name that is absent leaves no "/" behind. */
import type { Id } from '@/types/account'
import type { RecordEntry, SingerStar, StarRef } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import { joined } from './entryTexts'

type Named = Partial<Pick<RecordEntry, 'title' | 'star' | 'fieldMap'>>

/** A record's name, and what follows it after a "/" in lighter type. */
export interface RecordTitle {
  title: string
  others: string[]
}

const titled = (title = '', ...others: (string | undefined)[]): RecordTitle => ({
  title,
  others: others.flatMap((it) => it || []),
})

/** A record by its first name alone. */
export const mainTitle = ({ title }: Named) => titled(title)
/** The one other name that fits a small tile: the English one where there is a choice. */
export const otherTitle = ({ fieldMap }: Named) => fieldMap?.englishName || fieldMap?.chineseName
export const otherStarName = (names: Partial<StarRef>) => names.artist_english_name || names.artist_chinese_name

/** A record with all its names. */
export const recordTitle = ({ title, fieldMap }: Named) => titled(title, fieldMap?.englishName, fieldMap?.chineseName)
/** The same with the Chinese name before the English one. */
export const chineseFirstTitle = ({ title, fieldMap }: Named) =>
  titled(title, fieldMap?.chineseName, fieldMap?.englishName)
/** A version among others: one more name is enough, the English one where there is a choice. */
export const versionTitle = ({ title, fieldMap }: Named) =>
  titled(title, fieldMap?.englishName || fieldMap?.chineseName)

/** An artist as a name to tap; one whom the catalogue doesn't know has no id. */
export interface ArtistLink {
  name: string
  id?: Id
}

/** An artist as credits name them: "A/B/12" is the artist "A/B" with the id 12. */
export function creditedArtist(text: string): ArtistLink {
  const end = text.lastIndexOf('/')
  return end < 0 ? { name: text } : { name: text.slice(0, end), id: text.slice(end + 1) }
}

/** The artists of an entry, the main one first. */
export const starsOf = ({ star }: Named) => listFromJson<StarRef>(star)

/** All artists by their first names. */
export const starNames = (entry: Named) =>
  starsOf(entry)
    .map(({ starName }) => starName)
    .join('、')

/** An artist with all names. */
export const starText = (star: StarRef) =>
  joined([star.starName, star.artist_english_name, star.artist_chinese_name], '/')

/** Several artists in one line: one more name each is enough, the English one where there is a choice. */
export const starObjText = (stars: StarRef[]) =>
  stars.map((star) => joined([star.starName, star.artist_english_name || star.artist_chinese_name], '/')).join('、')
/** The main artist for a row of a list. */
export const artistLine = (entry: Named) => starObjText(starsOf(entry).slice(0, 1))

/** An artist of the catalogue with all names. */
export const artistTitle = ({ starName, fieldMap }: Pick<SingerStar, 'starName' | 'fieldMap'>) =>
  titled(starName, fieldMap?.artist_english_name, fieldMap?.artist_chinese_name)

/** What other entries keep of an artist. */
export const starRefOf = ({ id, starName, fieldMap }: Pick<SingerStar, 'id' | 'starName' | 'fieldMap'>): StarRef => ({
  id,
  starName,
  artist_chinese_name: fieldMap?.artist_chinese_name,
  artist_english_name: fieldMap?.artist_english_name,
})

/** On chips there is room for an English name only. */
export const starTag = ({ starName, fieldMap }: Pick<SingerStar, 'starName' | 'fieldMap'>) =>
  joined([starName, fieldMap?.artist_english_name], '/')
export const recordTag = ({ title, fieldMap }: Named) => joined([title, fieldMap?.englishName], '/')

/** The main artist in two languages: a Chinese name is followed by the English one, any other by the Chinese one. */
export function bilingualArtist(entry: Named): string {
  const [star] = starsOf(entry)
  if (!star) return ''
  const isChinese = /[\u4e00-\u9fa5]/.test(star.starName)
  return joined([star.starName, isChinese ? star.artist_english_name : star.artist_chinese_name], '/')
}
