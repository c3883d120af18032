import { pageBelow, usePage } from './pages'

/**
 * The form for which this page lets the user choose, so many pages below. After a reload or a link there is none: the
 * home tab lies below then, without the field that is needed.
 */
export function useFormBelow<Form extends object>(needed: keyof Form, depth = 1) {
  const { leave } = usePage()
  const below = pageBelow<Form>(depth)
  const form = below && needed in below ? below : undefined

  /** Writes those of the fields that the form has, and goes back to it. */
  function writeBackToPrevPage(values: Partial<Form>) {
    for (const name in values) if (form && name in form) form[name] = values[name]
    leave(depth)
  }
  return { form, writeBackToPrevPage }
}
