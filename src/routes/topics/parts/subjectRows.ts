import { joinNonEmpty } from '@/catalogue/entryTexts'
import type { Outcome } from '@/kit/http'
import type { Query } from '@/kit/pages'
import type { HotEntry } from '@/types/catalogue'

/** Row of a ranking: a topic, an artist or a record. */
export interface SubjectRow {
  id: number
  name: string
  counts: string
  /** Recent posts as HTML. */
  words: string[]
  query: Query
}

/** Converts an artist or record to a row. Its names in other languages follow the title: "林雾/Lin Wu". */
export const subjectRowReader =
  (key: 'starId' | 'libraryId', otherNames: string[]) =>
  ({ id, title, extend, person = 0, data = [] }: HotEntry): SubjectRow => ({
    id,
    name: joinNonEmpty([title, ...otherNames.map((name) => extend?.[name])], '/'),
    counts: `总参与${person}`,
    words: data.map(({ content }) => content ?? ''),
    query: { [key]: id, person },
  })

export async function loadSubjectRows(
  request: Promise<Outcome<{ list?: HotEntry[] }>>,
  read: (entry: HotEntry) => SubjectRow,
): Promise<Outcome<SubjectRow[]>> {
  const answer = await request
  return answer.ok ? { ok: true, data: (answer.data?.list ?? []).map(read) } : answer
}
