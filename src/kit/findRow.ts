import type { Outcome } from './http'
import { rowsIn, type PageForm, type Rows } from './pager'

/** Looks for a row of which the server has no answer of its own, page by page. No data: it isn't in the list. */
export async function findRow<Row>(
  limit: number,
  load: (form: PageForm) => Promise<Outcome<Rows<Row>>>,
  isIt: (row: Row) => boolean,
): Promise<Outcome<Row>> {
  for (let page = 1; ; page++) {
    const answer = await load({ page, limit })
    if (!answer.ok) return answer
    const rows = rowsIn(answer.data)
    const data = rows.find(isIt)
    if (data || rows.length < limit) return { ok: true, data }
  }
}
