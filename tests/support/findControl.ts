import type { DOMWrapper } from '@vue/test-utils'
import { activePage } from '../../src/kit/pages'

const TAPPABLE = 'button, a, [role="button"], [role="checkbox"], [role="radio"], [role="tab"]'
const nameOf = (control: DOMWrapper<Element>) => control.attributes('aria-label') ?? control.text()

/** Finds a control by its text or `aria-label`. A string must match the whole text, a pattern may match a part. */
export function findControl(area: DOMWrapper<Element>, name: string | RegExp): DOMWrapper<Element> {
  // Closed sheets stay in the document, so skip hidden controls.
  const controls = area.findAll(TAPPABLE).filter(({ element }) => !element.closest('[style*="display: none"]'))
  const matchesName = (text?: string) =>
    text !== undefined && (text === name || (name instanceof RegExp && name.test(text)))
  const control = controls.find((it) => matchesName(it.text()) || matchesName(it.attributes('aria-label')))
  if (control) return control
  const controlNames = [...new Set(controls.map((it) => `"${nameOf(it)}"`))].join(', ')
  throw new Error(
    `Found no control named ${name} on ${activePage.value?.route}. Controls on the page: ${controlNames || 'none'}.`,
  )
}
