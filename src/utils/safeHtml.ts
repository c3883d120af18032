import DOMPurify from 'dompurify'
import { truncateHtml } from './texts'

/** Other tags are removed, but their text stays, except in scripts and style sheets. */
export const ALLOWED_TAGS =
  'p div span br hr b strong i em u s ins del sub sup h1 h2 h3 h4 h5 h6 ul ol li blockquote pre code table thead tbody tr td th img video source figure figcaption'.split(
    ' ',
  )
/** The editor needs `data-kept`. Other `data-` attributes could trigger the styles of the app's components. */
const ALLOWED_ATTRIBUTES = [
  'src',
  'alt',
  'style',
  'width',
  'height',
  'controls',
  'poster',
  'colspan',
  'rowspan',
  'data-kept',
]
/** Other CSS properties could place text over the rest of the page or load external files. */
const ALLOWED_STYLES = [
  'text-align',
  'text-indent',
  'text-decoration',
  'font-weight',
  'font-style',
  'color',
  'background-color',
]

/** Maximum indent by unit; a longer one could move the text out of its container. */
const MAX_INDENT: Record<string, number> = { em: 4, px: 64, pt: 48 }
function isAllowedIndent(value: string): boolean {
  const [, length, unit = ''] = /^([\d.]+)(\w+)$/.exec(value) ?? []
  return Number(length) <= (MAX_INDENT[unit] ?? 0)
}

/** Returns the sanitised value of a CSS property; empty if it isn't allowed. */
function sanitizeValue(style: CSSStyleDeclaration, name: string): string {
  // The shorthand includes the line's thickness, which could cover the whole page.
  if (name === 'text-decoration') return style.getPropertyValue('text-decoration-line')
  const value = style.getPropertyValue(name)
  return name !== 'text-indent' || isAllowedIndent(value) ? value : ''
}

/** The editor supports only text and pictures. It shows this picture for a divider or a video without a poster. */
export const EMPTY_PICTURE = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg'/%3E"

/** Data URLs of pictures, which older texts contain. */
const PICTURE_DATA_URL = /^data:image\/(png|jpe?g|gif|webp)[;,]/

const purify = DOMPurify(window)
purify.addHook('uponSanitizeAttribute', (_, attribute) => {
  const { attrValue } = attribute
  if (attrValue.startsWith('data:') && attrValue !== EMPTY_PICTURE && !PICTURE_DATA_URL.test(attrValue))
    attribute.keepAttr = false
})
purify.addHook('afterSanitizeAttributes', (element) => {
  if (element instanceof HTMLImageElement) {
    if (!element.hasAttribute('src')) return element.remove()
    element.loading = 'lazy'
    // Without alternative text, screen readers read out the URL.
    element.alt ||= '图片'
  }
  if (!(element instanceof HTMLElement) || !element.hasAttribute('style')) return
  const allowedStyles = element instanceof HTMLImageElement ? [...ALLOWED_STYLES, 'width'] : ALLOWED_STYLES
  const sanitizedStyles = allowedStyles.map((name) => ({ name, value: sanitizeValue(element.style, name) }))
  element.removeAttribute('style')
  for (const { name, value } of sanitizedStyles) if (value) element.style.setProperty(name, value)
})

/**
 * Sanitises HTML from users: removes everything that could run scripts or cover other parts of the page. Links become
 * plain text.
 */
export const safeHtml = (html: string) =>
  purify.sanitize(html, { ALLOWED_TAGS: ALLOWED_TAGS, ALLOWED_ATTR: ALLOWED_ATTRIBUTES, ALLOW_DATA_ATTR: false })

/** Returns the plain text of HTML from users, with one line per paragraph. */
export function htmlToText(html: string): string {
  // Unlike other elements, a template doesn't load the pictures in its content.
  const template = document.createElement('template')
  template.innerHTML = safeHtml(truncateHtml(html).replace(/<br\s*\/?>|<\/(p|div|li|h\d)>/gi, '$&\n'))
  return template.content.textContent!.trim()
}
