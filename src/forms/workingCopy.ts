import { ref, watch, type Ref } from 'vue'

/**
 * Returns the draft that a bottom sheet edits. It is copied again each time the sheet opens, so that closing the sheet
 * discards all changes.
 */
export function useWorkingCopy<Value extends object>(show: Ref<boolean>, committed: () => Value): Ref<Value> {
  const copy = () => JSON.parse(JSON.stringify(committed())) as Value
  const draft = ref(copy()) as Ref<Value>
  watch(show, (is) => is && (draft.value = copy()))
  return draft
}

/** Trims all texts, so that fields with only spaces count as empty. */
export const trimTexts = <Texts extends { [Name in keyof Texts]?: string }>(texts: Texts): Texts =>
  Object.fromEntries(Object.entries<string | undefined>(texts).map(([name, it]) => [name, it?.trim()])) as Texts
