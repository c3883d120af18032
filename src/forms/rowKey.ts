import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let last = 0

/**
 * Returns a `:key` for a row that can be removed and has no id. With its index as the key, the next row would take over
 * the buttons of a removed one, and a double tap on "删除" would remove both (see kit/secondTaps).
 */
export function rowKey(row: object): number {
  const known = keys.get(toRaw(row))
  if (known) return known
  keys.set(toRaw(row), ++last)
  return last
}
