import type { DictEntry, RecordEntry } from '@/types/catalogue'
import { bothNames } from '@/utils/entryTexts'
import { listFromJson } from '@/utils/json'
import { artistLine } from '@/utils/recordNames'

/** A line of a row beside a small drawing of the picture server; without a text there is no line. */
export interface RowFact {
  icon: string
  text?: string
}

/** A row has room for the first few. */
const listed = (json: string | undefined, most: number, name: (item: DictEntry) => string) =>
  listFromJson<DictEntry>(json).slice(0, most).map(name).join('、')

/** What the lists of the catalogue say about a record. */
export const listFacts = (record: RecordEntry): RowFact[] => [
  { icon: 'ysj', text: artistLine(record) },
  { icon: 'fxsj', text: record.fieldMap.Issue_date },
  { icon: 'yylx', text: listed(record.fieldMap.music_type, 3, bothNames) },
  { icon: 'yuz', text: listed(record.fieldMap.languages, 2, (it) => it.dic || it.dictName) },
]

/** Tells a version from its album where a board shows both. */
export const formatFact = ({ fieldMap }: RecordEntry): RowFact => ({ icon: 'cpsx', text: listed(fieldMap.album_properties, 2, (it) => it.dictName) })
