import { useFieldsBelow, usePage } from './pages'

/**
 * Returns the form for which a picker or text editor was opened. The page `depth` pages below exposes it, and
 * `requiredField` identifies it. `form` is undefined after a reload, or when a link has opened the page.
 */
export function useFormBelow<Form extends object>(requiredField: keyof Form, depth = 1) {
  const { leave } = usePage()
  const fieldsBelow = useFieldsBelow<Form>(depth)
  const form = fieldsBelow && requiredField in fieldsBelow ? fieldsBelow : undefined

  /** Writes the values to the fields of the form, except those that it doesn't have, and goes back to it. */
  function writeBackToPrevPage(values: Partial<Form>) {
    for (const name in values) if (form && name in form) form[name] = values[name]
    leave(depth)
  }
  return { form, writeBackToPrevPage }
}
