/** Removes nulls, as in responses (kit/http); arrays lose the element. */
const withoutNull = (_: string, value: unknown) =>
  Array.isArray(value) ? value.filter((it) => it !== undefined) : (value ?? undefined)

/** Parses stored JSON; undefined if the text is missing or malformed. */
export function fromJson<Value>(text: string | undefined | null): Value | undefined {
  if (!text) return undefined
  try {
    return JSON.parse(text, withoutNull) as Value | undefined
  } catch {
    return undefined
  }
}

/** Parses a stored JSON array; anything else yields an empty array. */
export function listFromJson<Item>(text: string | undefined | null): Item[] {
  const value = fromJson<Item[]>(text)
  return Array.isArray(value) ? value : []
}
