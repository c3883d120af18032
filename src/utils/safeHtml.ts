import DOMPurify from 'dompurify'
import { readable } from './texts'

/** All others are left out, and what stands in them is kept. */
export const TAGS =
  'p div span br hr b strong i em u s ins del sub sup h1 h2 h3 h4 h5 h6 ul ol li blockquote pre code table thead tbody tr td th img video source figure figcaption'.split(
    ' ',
  )
/** Of the `data-` attributes only the editor's own: by the others a text could borrow the styles of the app's widgets. */
const ATTRIBUTES = ['src', 'alt', 'style', 'width', 'height', 'controls', 'poster', 'colspan', 'rowspan', 'data-kept']
/** What a writer may style. Anything else could lay the text over the page or load from elsewhere. */
const STYLES = [
  'text-align',
  'text-indent',
  'text-decoration',
  'font-weight',
  'font-style',
  'color',
  'background-color',
]

/** With a longer indent words would leave their text. */
const LONGEST_INDENT: Record<string, number> = { em: 4, px: 64, pt: 48 }
function isIndent(value: string): boolean {
  const [, length, unit = ''] = /^([\d.]+)(\w+)$/.exec(value) ?? []
  return Number(length) <= (LONGEST_INDENT[unit] ?? 0)
}

/** What is left of a style, or nothing. */
function allowedValue(style: CSSStyleDeclaration, name: string): string {
  // The whole of it may also say how thick the line is: as thick as the page is high.
  if (name === 'text-decoration') return style.getPropertyValue('text-decoration-line')
  const value = style.getPropertyValue(name)
  return name !== 'text-indent' || isIndent(value) ? value : ''
}

/** Stands in the editor for what isn't a picture. */
export const EMPTY_PICTURE = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg'/%3E"

/** Older texts hold pictures that are written out in them. */
const WRITTEN_OUT = /^data:image\/(png|jpe?g|gif|webp)[;,]/

const purify = DOMPurify(window)
purify.addHook('uponSanitizeAttribute', (_, attribute) => {
  const { attrValue } = attribute
  if (attrValue.startsWith('data:') && attrValue !== EMPTY_PICTURE && !WRITTEN_OUT.test(attrValue))
    attribute.keepAttr = false
})
purify.addHook('afterSanitizeAttributes', (element) => {
  if (element instanceof HTMLImageElement) {
    if (!element.hasAttribute('src')) return element.remove()
    element.loading = 'lazy'
    // Without a name it is read out by its address.
    element.alt ||= '图片'
  }
  if (!(element instanceof HTMLElement) || !element.hasAttribute('style')) return
  const allowed = element instanceof HTMLImageElement ? [...STYLES, 'width'] : STYLES
  const kept = allowed.map((name) => [name, allowedValue(element.style, name)] as const)
  element.removeAttribute('style')
  for (const [name, value] of kept) if (value) element.style.setProperty(name, value)
})

/** HTML written by people, without anything that could run, load or cover what it should not. Links become plain text. */
export const safeHtml = (html: string) =>
  purify.sanitize(html, { ALLOWED_TAGS: TAGS, ALLOWED_ATTR: ATTRIBUTES, ALLOW_DATA_ATTR: false })

/** The words of such HTML as they are read, each paragraph on a line of its own. */
export function wordsOf(html: string): string {
  const inert = document.createElement('template')
  inert.innerHTML = safeHtml(readable(html).replace(/<br\s*\/?>|<\/(p|div|li|h\d)>/gi, '$&\n'))
  return inert.content.textContent!.trim()
}
