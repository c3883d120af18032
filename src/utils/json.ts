/**
 * Reviver for `JSON.parse` that removes null fields and null elements, as kit/http does for responses. `JSON.parse`
 * revives elements before their array, and leaves gaps for those that were null.
 */
const removeNull = (_: string, value: unknown) =>
  Array.isArray(value) ? value.filter((it) => it !== undefined) : (value ?? undefined)

/** Parses JSON text; undefined if the text is missing or malformed. */
export function fromJson<Value>(text: string | undefined | null): Value | undefined {
  if (!text) return undefined
  try {
    return JSON.parse(text, removeNull) as Value | undefined
  } catch {
    return undefined
  }
}

/** Parses a JSON array. Returns an empty array if the text is anything else. */
export function listFromJson<Item>(text: string | undefined | null): Item[] {
  const value = fromJson<Item[]>(text)
  return Array.isArray(value) ? value : []
}
