import { bothNames, joined, musicTypeText } from './entryTexts'
import { artistLine } from './recordNames'
import type { DictEntry, RecordEntry, ReleaseLabel, SingerStar } from '@/types/catalogue'
import type { News } from '@/types/news'
import { fromJson, listFromJson } from '@/utils/json'

/** A line of a row beside a small drawing of the picture server; without a text there is no line. */
export interface RowFact {
  icon: string
  text?: string
}

/** A row has room for the first few. Some entries keep a single item instead of a list. */
export const firstItems = (json: string | undefined, most: number, name = (item: DictEntry) => item.dictName) =>
  joined([fromJson<DictEntry | DictEntry[]>(json) ?? []].flat().slice(0, most).map(name), '、')

/** What the lists of the catalogue say about a record. */
export const listFacts = (record: RecordEntry): RowFact[] => [
  { icon: 'ysj', text: artistLine(record) },
  { icon: 'fxsj', text: record.fieldMap?.Issue_date },
  { icon: 'yylx', text: firstItems(record.fieldMap?.music_type, 3, bothNames) },
  { icon: 'yuz', text: firstItems(record.fieldMap?.languages, 2, (it) => it.dic || it.dictName) },
]

/** Tells a version from its album where a board shows both. */
export const formatFact = ({ fieldMap }: RecordEntry): RowFact => ({
  icon: 'cpsx',
  text: firstItems(fieldMap?.album_properties, 2),
})

/** What an artist's own pages say about a record. */
export function releaseFacts({ fieldMap }: RecordEntry): RowFact[] {
  const [label] = listFromJson<ReleaseLabel>(fieldMap?.release_labels)
  return [
    { icon: 'cpgs', text: joined([label?.value0, label?.value1], '/') },
    { icon: 'fxsj', text: fieldMap?.Issue_date },
    { icon: 'yylx', text: musicTypeText(fieldMap?.music_type) },
  ]
}

/** What lists say about an artist. */
export const artistFacts = ({ fieldMap }: Pick<SingerStar, 'fieldMap'>): RowFact[] => [
  { icon: 'yuz', text: firstItems(fieldMap?.languages, 2) },
  { icon: 'yylx', text: firstItems(fieldMap?.music_type, 3, bothNames) },
  { icon: 'fxgj', text: firstItems(fieldMap?.region, 2) },
]

/** Under which heads music news stand. */
export function newsFacts({ languages, musicType }: Pick<News, 'languages' | 'musicType'>): RowFact[] {
  const music = fromJson<DictEntry>(musicType)
  return [
    { icon: 'yuz', text: fromJson<DictEntry>(languages)?.dictName },
    { icon: 'yylx', text: music?.dictName && bothNames(music) },
  ]
}
