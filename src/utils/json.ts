/** As in answers (kit/http), nulls are left out: of a list with its place. */
const withoutNull = (_: string, value: unknown) =>
  Array.isArray(value) ? value.filter((it) => it !== undefined) : (value ?? undefined)

/** Reads a value that is stored as JSON text; nothing when the text is absent or no JSON. */
export function fromJson<Value>(text: string | undefined | null): Value | undefined {
  if (!text) return undefined
  try {
    return JSON.parse(text, withoutNull) as Value | undefined
  } catch {
    return undefined
  }
}

/** The same for a list; whatever is no list counts as an empty one. */
export function listFromJson<Item>(text: string | undefined | null): Item[] {
  const value = fromJson<Item[]>(text)
  return Array.isArray(value) ? value : []
}
