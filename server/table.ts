import { ApiError } from './apiError'

export type Row<Fields> = Fields & { id: number }

/**
 * Collection of rows with numeric ids, in the order in which they were added. Updates replace the row object instead of
 * modifying it, so copies of a table can share rows.
 */
export class Table<Fields> {
  private readonly rows: Map<number, Readonly<Row<Fields>>>
  protected lastId: number

  constructor(
    private readonly notFoundMessage: string,
    original?: Table<Fields>,
  ) {
    this.rows = new Map(original?.rows)
    this.lastId = original?.lastId ?? 0
  }

  all = () => [...this.rows.values()]
  find = (id = 0) => this.rows.get(id)
  get(id: number): Row<Fields> {
    const row = this.find(id)
    if (!row) throw new ApiError(this.notFoundMessage)
    return row
  }
  add(fields: Fields): Row<Fields> {
    return this.put(this.lastId + 1, fields)
  }
  /** Adds a row or replaces the one with this id. */
  put(id: number, fields: Fields): Row<Fields> {
    const row = { ...fields, id }
    this.lastId = Math.max(this.lastId, id)
    this.rows.set(id, row)
    return row
  }
  remove(id: number) {
    this.rows.delete(id)
  }
}
