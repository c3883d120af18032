import { ref, watch, type Ref } from 'vue'

/** What a sheet edits: a copy that is made anew each time the sheet opens, so that closing it undoes everything. */
export function useWorkingCopy<Value extends object>(show: Ref<boolean>, committed: () => Value): Ref<Value> {
  const copy = () => JSON.parse(JSON.stringify(committed())) as Value
  const draft = ref(copy()) as Ref<Value>
  watch(show, (is) => is && (draft.value = copy()))
  return draft
}

/** The texts of a sheet without the blanks around them: blanks alone are nothing. */
export const trimmed = <Texts extends { [Name in keyof Texts]?: string }>(texts: Texts): Texts =>
  Object.fromEntries(Object.entries<string | undefined>(texts).map(([name, it]) => [name, it?.trim()])) as Texts
