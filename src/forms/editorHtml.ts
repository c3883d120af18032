/** Converts HTML between the format of stored texts and that of the editor, and sanitises it in both directions. */
import { EMPTY_PICTURE, safeHtml } from '@/utils/safeHtml'

/** Parses HTML without loading pictures or running scripts. */
export const parseHtml = (html: string) => Object.assign(document.createElement('template'), { innerHTML: html })

/**
 * Selector for elements that the editor library doesn't support. During editing, each is represented by a placeholder
 * picture, whose `data-kept` attribute contains the HTML of the element.
 */
const UNSUPPORTED_SELECTOR = 'hr, video'

function placeholderHtml(element: Element): string {
  const picture = document.createElement('img')
  picture.src = element.getAttribute('poster') || EMPTY_PICTURE
  picture.alt = element.matches('hr') ? '分隔线' : '视频'
  picture.dataset.kept = element.outerHTML
  return picture.outerHTML
}
export const DIVIDER_HTML = placeholderHtml(document.createElement('hr'))

/**
 * Replaces a placeholder picture with the element that it represents. Pasted pictures may contain anything in
 * `data-kept`, so only the elements of `UNSUPPORTED_SELECTOR` are restored, and of their content only the sources of a
 * video.
 */
function restoreElement(picture: HTMLElement) {
  const original = parseHtml(picture.dataset.kept!).content.firstElementChild
  if (!original?.matches(UNSUPPORTED_SELECTOR)) return picture.remove()
  const sources = [...original.querySelectorAll('source')]
  original.textContent = ''
  original.append(...sources)
  picture.replaceWith(original)
}

/** Converts stored or pasted HTML for the editor. */
export function toEditableFragment(html: string, isAllowedPicture: (url: string) => boolean): DocumentFragment {
  const { content } = parseHtml(safeHtml(html))
  for (const picture of content.querySelectorAll('img:not([data-kept])'))
    if (!isAllowedPicture(picture.getAttribute('src')!)) picture.remove()
  for (const element of content.querySelectorAll(UNSUPPORTED_SELECTOR))
    element.outerHTML = element.parentElement ? placeholderHtml(element) : `<p>${placeholderHtml(element)}</p>`
  return document.importNode(content, true)
}

/** Whether a text contains neither characters nor pictures, videos or dividers. */
export const isBlank = (text: ParentNode & Node) =>
  !text.textContent?.trim() && !text.querySelector(`img, ${UNSUPPORTED_SELECTOR}`)

/** Maps the editor library's short tags to those of stored texts. */
const storedTags: Record<string, string> = { b: 'strong', i: 'em', u: 'ins' }

export function toStoredHtml(html: string): string {
  const text = parseHtml(html)
  text.content.querySelectorAll<HTMLElement>('[data-kept]').forEach(restoreElement)
  // The editor adds a `<br>` to the end of each paragraph. Alone, or after another `<br>`, it is an empty line; remove
  // the others.
  for (const lineBreak of text.content.querySelectorAll('br'))
    if (!lineBreak.nextSibling && lineBreak.previousSibling && lineBreak.previousSibling.nodeName !== 'BR')
      lineBreak.remove()
  return safeHtml(text.innerHTML)
    .replace(/<(\/?)([biu])(?=[ >])/g, (_, slash: string, tag: string) => `<${slash}${storedTags[tag]}`)
    .replace(/<p[^>]*><\/p>/g, '') // left over where a divider has split a paragraph
}

/** Like `toStoredHtml`, but returns an empty string if the text is blank, so that forms can require a text. */
export function toStoredHtmlOrEmpty(html: string): string {
  const text = toStoredHtml(html)
  return isBlank(parseHtml(text).content) ? '' : text
}
