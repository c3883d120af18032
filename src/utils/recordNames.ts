/** How the catalogue's pages write the names of records and artists. A name that is absent leaves no "/" behind. */
import type { RecordEntry, StarRef } from '@/types/catalogue'
import { joined } from './entryTexts'
import { listFromJson } from './json'

type Named = Partial<Pick<RecordEntry, 'title' | 'star' | 'fieldMap'>>

/** A record's name, and what follows it after a "/" in lighter type. */
export interface RecordTitle {
  title: string
  others: string[]
}

const titled = (title = '', ...others: (string | undefined)[]): RecordTitle => ({ title, others: others.flatMap((it) => it || []) })

/** A record with all its names. */
export const recordTitle = ({ title, fieldMap }: Named) => titled(title, fieldMap?.englishName, fieldMap?.chineseName)
/** A version among others: one more name is enough, the English one where there is a choice. */
export const versionTitle = ({ title, fieldMap }: Named) => titled(title, fieldMap?.englishName || fieldMap?.chineseName)

/** The artists of an entry, the main one first. */
export const starsOf = ({ star }: Named) => listFromJson<StarRef>(star)

/** An artist with all names. */
export const starText = (star: StarRef) => joined([star.starName, star.artist_english_name, star.artist_chinese_name], '/')

/** The main artist for a row of a list: one more name is enough, the English one where there is a choice. */
export function artistLine(entry: Named): string {
  const [star] = starsOf(entry)
  return star ? joined([star.starName, star.artist_english_name || star.artist_chinese_name], '/') : ''
}

/** The main artist in two languages: a Chinese name is followed by the English one, any other by the Chinese one. */
export function bilingualArtist(entry: Named): string {
  const [star] = starsOf(entry)
  if (!star) return ''
  const isChinese = /[\u4e00-\u9fa5]/.test(star.starName)
  return joined([star.starName, isChinese ? star.artist_english_name : star.artist_chinese_name], '/')
}
