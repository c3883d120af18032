import { formatBothNames, joinNonEmpty, musicTypeText } from './entryTexts'
import { mainArtistText } from './recordNames'
import type { DictEntry, RecordEntry, ReleaseLabel, Artist } from '@/types/catalogue'
import type { News } from '@/types/news'
import { fromJson, listFromJson } from '@/utils/json'

/** Names of icons on the picture server. */
export const factIcons = {
  artist: 'ysj',
  releaseDate: 'fxsj',
  genre: 'yylx',
  style: 'yyfg',
  language: 'yuz',
  mediaFormat: 'cpsx',
  company: 'cpgs',
  region: 'fxgj',
  owners: 'yyy',
  wantedBy: 'wxy',
} as const

/** A line of text with an icon in a list row. Without text, the line is hidden. */
export interface RowFact {
  /** Name of an icon on the picture server, such as one of `factIcons`. */
  icon: string
  text?: string
}

/** Names of the first `limit` dictionary items. Some entries store a single item instead of a list. */
export const firstItemNames = (
  json: string | undefined,
  limit: number,
  formatItem = (item: DictEntry) => item.dictName,
) => {
  const stored = fromJson<DictEntry | DictEntry[]>(json) ?? []
  const items = Array.isArray(stored) ? stored : [stored]
  return joinNonEmpty(items.slice(0, limit).map(formatItem), '、')
}

const formatLanguage = ({ dic, dictName }: DictEntry) => dic || dictName

export const recordFacts = (record: RecordEntry): RowFact[] => [
  { icon: factIcons.artist, text: mainArtistText(record) },
  { icon: factIcons.releaseDate, text: record.fieldMap?.Issue_date },
  { icon: factIcons.genre, text: firstItemNames(record.fieldMap?.music_type, 3, formatBothNames) },
  { icon: factIcons.language, text: firstItemNames(record.fieldMap?.languages, 2, formatLanguage) },
]

/** The format of a version, which distinguishes it from its album in lists that show both. */
export const mediaFormatFact = ({ fieldMap }: RecordEntry): RowFact => ({
  icon: factIcons.mediaFormat,
  text: firstItemNames(fieldMap?.album_properties, 2),
})

export function releaseFacts({ fieldMap }: RecordEntry): RowFact[] {
  const [company] = listFromJson<ReleaseLabel>(fieldMap?.release_labels)
  return [
    { icon: factIcons.company, text: joinNonEmpty([company?.value0, company?.value1], '/') },
    { icon: factIcons.releaseDate, text: fieldMap?.Issue_date },
    { icon: factIcons.genre, text: musicTypeText(fieldMap?.music_type) },
  ]
}

export const artistFacts = ({ fieldMap }: Pick<Artist, 'fieldMap'>): RowFact[] => [
  { icon: factIcons.language, text: firstItemNames(fieldMap?.languages, 2) },
  { icon: factIcons.genre, text: firstItemNames(fieldMap?.music_type, 3, formatBothNames) },
  { icon: factIcons.region, text: firstItemNames(fieldMap?.region, 2) },
]

export function newsFacts({ languages, musicType }: Pick<News, 'languages' | 'musicType'>): RowFact[] {
  const genre = fromJson<DictEntry>(musicType)
  return [
    { icon: factIcons.language, text: fromJson<DictEntry>(languages)?.dictName },
    { icon: factIcons.genre, text: genre?.dictName && formatBothNames(genre) },
  ]
}
