import type { DOMWrapper } from '@vue/test-utils'
import { activePage } from '../../src/kit/pages'

const TAPPABLE = 'button, a, [role="button"], [role="checkbox"], [role="radio"], [role="tab"]'
const nameOf = (it: DOMWrapper<Element>) => it.attributes('aria-label') ?? it.text()

/** Finds a control by its text or `aria-label`. A string must match exactly, a pattern can match a part. */
export function findControl(area: DOMWrapper<Element>, name: string | RegExp): DOMWrapper<Element> {
  // Closed sheets stay in the document, so skip hidden controls.
  const all = area.findAll(TAPPABLE).filter(({ element }) => !element.closest('[style*="display: none"]'))
  const isMeant = (words?: string) =>
    words !== undefined && (words === name || (name instanceof RegExp && name.test(words)))
  const found = all.find((it) => isMeant(it.text()) || isMeant(it.attributes('aria-label')))
  if (found) return found
  const others = [...new Set(all.map((it) => `"${nameOf(it)}"`))].join(', ')
  throw new Error(
    `Nothing to tap is named ${name} on ${activePage.value?.route}. There is: ${others || 'nothing at all'}.`,
  )
}
