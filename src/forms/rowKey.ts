import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let lastKey = 0

/**
 * Returns a `:key` for a row that can be removed and has no id. With its index as the key, the next row would take over
 * the buttons of a removed one, and a double tap on "删除" would remove both (see kit/secondTaps).
 */
export function rowKey(row: object): number {
  const existingKey = keys.get(toRaw(row))
  if (existingKey) return existingKey
  keys.set(toRaw(row), ++lastKey)
  return lastKey
}
