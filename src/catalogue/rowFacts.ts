import { formatBothNames, joinNonEmpty, musicTypeText } from './entryTexts'
import { mainArtistText } from './recordNames'
import type { DictEntry, RecordEntry, ReleaseLabel, Artist } from '@/types/catalogue'
import type { News } from '@/types/news'
import { fromJson, listFromJson } from '@/utils/json'

/** A line of text in a list row, with the name of its icon on the picture server. Without text, the line is hidden. */
export interface RowFact {
  icon: string
  text?: string
}

/** Names of the first `limit` dictionary items. Some entries store a single item instead of a list. */
export const firstItemNames = (
  json: string | undefined,
  limit: number,
  formatItem = (item: DictEntry) => item.dictName,
) => joinNonEmpty([fromJson<DictEntry | DictEntry[]>(json) ?? []].flat().slice(0, limit).map(formatItem), '、')

const formatLanguage = ({ dic, dictName }: DictEntry) => dic || dictName

/** Artist, release date, genres and languages of a record, for catalogue lists. */
export const recordFacts = (record: RecordEntry): RowFact[] => [
  { icon: 'ysj', text: mainArtistText(record) },
  { icon: 'fxsj', text: record.fieldMap?.Issue_date },
  { icon: 'yylx', text: firstItemNames(record.fieldMap?.music_type, 3, formatBothNames) },
  { icon: 'yuz', text: firstItemNames(record.fieldMap?.languages, 2, formatLanguage) },
]

/** The format of a version, which distinguishes it from its album in lists that show both. */
export const mediaFormatFact = ({ fieldMap }: RecordEntry): RowFact => ({
  icon: 'cpsx',
  text: firstItemNames(fieldMap?.album_properties, 2),
})

/** Company, release date and genres of a record, for lists of an artist's records. */
export function releaseFacts({ fieldMap }: RecordEntry): RowFact[] {
  const [company] = listFromJson<ReleaseLabel>(fieldMap?.release_labels)
  return [
    { icon: 'cpgs', text: joinNonEmpty([company?.value0, company?.value1], '/') },
    { icon: 'fxsj', text: fieldMap?.Issue_date },
    { icon: 'yylx', text: musicTypeText(fieldMap?.music_type) },
  ]
}

export const artistFacts = ({ fieldMap }: Pick<Artist, 'fieldMap'>): RowFact[] => [
  { icon: 'yuz', text: firstItemNames(fieldMap?.languages, 2) },
  { icon: 'yylx', text: firstItemNames(fieldMap?.music_type, 3, formatBothNames) },
  { icon: 'fxgj', text: firstItemNames(fieldMap?.region, 2) },
]

export function newsFacts({ languages, musicType }: Pick<News, 'languages' | 'musicType'>): RowFact[] {
  const genre = fromJson<DictEntry>(musicType)
  return [
    { icon: 'yuz', text: fromJson<DictEntry>(languages)?.dictName },
    { icon: 'yylx', text: genre?.dictName && formatBothNames(genre) },
  ]
}
