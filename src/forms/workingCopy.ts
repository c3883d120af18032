import { ref, watch, type Ref } from 'vue'

/**
 * Returns a draft for a bottom sheet to edit. The current value is copied to it each time the sheet opens, so that
 * closing the sheet discards all changes.
 */
export function useWorkingCopy<Value extends object>(show: Ref<boolean>, currentValue: () => Value): Ref<Value> {
  const createCopy = () => JSON.parse(JSON.stringify(currentValue())) as Value
  const draft = ref(createCopy()) as Ref<Value>
  watch(show, (isShown) => isShown && (draft.value = createCopy()))
  return draft
}

/** Returns a copy with all texts trimmed, so that fields with only spaces count as empty. */
export const trimTexts = <Texts extends { [Name in keyof Texts]?: string }>(texts: Texts): Texts =>
  Object.fromEntries(Object.entries<string | undefined>(texts).map(([name, it]) => [name, it?.trim()])) as Texts
