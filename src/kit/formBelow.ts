import { useFieldsBelow, usePage } from './pages'

/**
 * For picker pages: returns the form that is `depth` pages below and receives the user's choice. `form` is undefined
 * after a reload or when a link has opened the picker: the home tab is below it then, which doesn't expose
 * `requiredField`.
 */
export function useFormBelow<Form extends object>(requiredField: keyof Form, depth = 1) {
  const { leave } = usePage()
  const fieldsBelow = useFieldsBelow<Form>(depth)
  const form = fieldsBelow && requiredField in fieldsBelow ? fieldsBelow : undefined

  /** Writes those values to the form for which it has a field, then goes back to it. */
  function writeBackToPrevPage(values: Partial<Form>) {
    for (const name in values) if (form && name in form) form[name] = values[name]
    leave(depth)
  }
  return { form, writeBackToPrevPage }
}
