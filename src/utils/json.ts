/** Reads a value that is stored as JSON text; nothing when the text is absent or no JSON. */
export function fromJson<Value>(text: string | undefined | null): Value | undefined {
  if (!text) return undefined
  try {
    return (JSON.parse(text) as Value | null) ?? undefined
  } catch {
    return undefined
  }
}

/** The same for a list; whatever is no list counts as an empty one. */
export function listFromJson<Item>(text: string | undefined | null): Item[] {
  const value = fromJson<Item[]>(text)
  return Array.isArray(value) ? value : []
}
