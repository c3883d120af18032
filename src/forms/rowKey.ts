import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let last = 0

/**
 * The `:key` of a row that can be taken out and has no number of its own. By its place, the next row would move into its
 * buttons, and a second tap on "删除" would take that one out as well (kit/secondTaps).
 */
export function rowKey(row: object): number {
  const known = keys.get(toRaw(row))
  if (known) return known
  keys.set(toRaw(row), ++last)
  return last
}
