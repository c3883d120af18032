import type { Outcome } from './http'
import { rowsIn, type PagingFields, type Rows } from './pager'

/**
 * Searches a list page by page for one row, where the server has no endpoint for a single row. Resolves without `data`
 * if the list doesn't contain it.
 */
export async function findRow<Row>(
  limit: number,
  loadPage: (form: PagingFields) => Promise<Outcome<Rows<Row>>>,
  matches: (row: Row) => boolean,
): Promise<Outcome<Row>> {
  for (let page = 1; ; page++) {
    const outcome = await loadPage({ page, limit })
    if (!outcome.ok) return outcome
    const rows = rowsIn(outcome.data)
    const data = rows.find(matches)
    if (data || rows.length < limit) return { ok: true, data }
  }
}
