import type { DOMWrapper } from '@vue/test-utils'
import { activePage } from '../../src/kit/pages'

const TAPPABLE = 'button, a, [role="button"], [role="checkbox"], [role="radio"], [role="tab"]'
const nameOf = (it: DOMWrapper<Element>) => it.attributes('aria-label') ?? it.text()

/** Finds a control by its text or `aria-label`. A string must match exactly, a pattern can match a part. */
export function findControl(area: DOMWrapper<Element>, name: string | RegExp): DOMWrapper<Element> {
  // Closed sheets stay in the document, so skip hidden controls.
  const controls = area.findAll(TAPPABLE).filter(({ element }) => !element.closest('[style*="display: none"]'))
  const hasName = (label?: string) =>
    label !== undefined && (label === name || (name instanceof RegExp && name.test(label)))
  const control = controls.find((it) => hasName(it.text()) || hasName(it.attributes('aria-label')))
  if (control) return control
  const otherNames = [...new Set(controls.map((it) => `"${nameOf(it)}"`))].join(', ')
  throw new Error(
    `Found no control named ${name} on ${activePage.value?.route}. Controls on the page: ${otherNames || 'none'}.`,
  )
}
