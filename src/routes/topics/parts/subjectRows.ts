import { joinNonEmpty } from '@/catalogue/entryTexts'
import type { Outcome } from '@/kit/http'
import type { Query } from '@/kit/pages'
import type { HotEntry } from '@/types/catalogue'

/** Row of a ranking: a topic, an artist or a record. */
export interface SubjectRow {
  id: number
  name: string
  countsText: string
  /** Recent posts as HTML. */
  excerpts: string[]
  query: Query
}

/**
 * Returns a function that converts an artist or record to a row. `nameFields` are the fields of `extend` with further
 * names, which are added to the title: "林雾/Lin Wu".
 */
export const createRowMapper =
  (key: 'starId' | 'libraryId', nameFields: string[]) =>
  ({ id, title, extend, person = 0, data = [] }: HotEntry): SubjectRow => ({
    id,
    name: joinNonEmpty([title, ...nameFields.map((name) => extend?.[name])], '/'),
    countsText: `总参与${person}`,
    excerpts: data.map(({ content }) => content ?? ''),
    query: { [key]: id, person },
  })

export async function loadSubjectRows(
  request: Promise<Outcome<{ list?: HotEntry[] }>>,
  toRow: (entry: HotEntry) => SubjectRow,
): Promise<Outcome<SubjectRow[]>> {
  const response = await request
  return response.ok ? { ok: true, data: (response.data?.list ?? []).map(toRow) } : response
}
