import type { Outcome } from './http'
import { rowsIn, type PageForm, type Rows } from './pager'

/**
 * Loads a list page by page until it finds a row; `data` is undefined if the list doesn't contain it. For rows without
 * an endpoint of their own.
 */
export async function findRow<Row>(
  limit: number,
  loadPageRows: (fields: PageForm) => Promise<Outcome<Rows<Row>>>,
  isRequestedRow: (row: Row) => boolean,
): Promise<Outcome<Row>> {
  for (let page = 1; ; page++) {
    const outcome = await loadPageRows({ page, limit })
    if (!outcome.ok) return outcome
    const rows = rowsIn(outcome.data)
    const requestedRow = rows.find(isRequestedRow)
    const isLastPage = rows.length < limit
    if (requestedRow || isLastPage) return { ok: true, data: requestedRow }
  }
}
