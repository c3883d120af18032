import { useFieldsBelow, usePage } from './pages'

/**
 * The form for which this page offers a choice, `depth` pages below. Undefined after a reload or when a link has opened
 * the page: the home tab is below it then, which doesn't expose the `needed` field.
 */
export function useFormBelow<Form extends object>(needed: keyof Form, depth = 1) {
  const { leave } = usePage()
  const below = useFieldsBelow<Form>(depth)
  const form = below && needed in below ? below : undefined

  /** Writes the values whose fields exist in the form, then goes back to it. */
  function writeBackToPrevPage(values: Partial<Form>) {
    for (const name in values) if (form && name in form) form[name] = values[name]
    leave(depth)
  }
  return { form, writeBackToPrevPage }
}
