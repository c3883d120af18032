import DOMPurify from 'dompurify'

const TAGS =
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

const purify = DOMPurify(window)
purify.addHook('afterSanitizeAttributes', (element) => {
  if (element instanceof HTMLImageElement) element.loading = 'lazy'
  if (!(element instanceof HTMLElement) || !element.hasAttribute('style')) return
  const allowed = element instanceof HTMLImageElement ? [...STYLES, 'width'] : STYLES
  const kept = allowed.map((name) => [name, element.style.getPropertyValue(name)]).filter(([, value]) => value)
  element.removeAttribute('style')
  for (const [name, value] of kept) element.style.setProperty(name!, value!)
})

/** HTML written by people, without anything that could run, load or cover what it should not. Links become plain text. */
export const safeHtml = (html: string) =>
  purify.sanitize(html, { ALLOWED_TAGS: TAGS, ALLOWED_ATTR: ATTRIBUTES, ALLOW_DATA_ATTR: false })

/** The words of such HTML as they are read, each paragraph on a line of its own. */
export function wordsOf(html: string): string {
  const inert = document.createElement('template')
  inert.innerHTML = safeHtml(html.replace(/<br\s*\/?>|<\/(p|div|li|h\d)>/gi, '$&\n'))
  return inert.content.textContent!.trim()
}
