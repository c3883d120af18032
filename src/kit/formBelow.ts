import { useFieldsBelow, usePage } from './pages'

/**
 * For pages that edit or select values for a form on another page, such as pickers and text editors. Returns that form.
 * It is exposed by the page `depth` pages below, and recognised by its `requiredField`. `form` is undefined if there is
 * none: after a reload, or when a link has opened the page.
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
