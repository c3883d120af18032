/** Converts HTML between the stored format and the editor's. It is sanitized in both directions. */
import { EMPTY_PICTURE, safeHtml } from '@/utils/safeHtml'

/** Parses HTML without loading pictures or running scripts. */
export const parseHtml = (html: string) => Object.assign(document.createElement('template'), { innerHTML: html })

/** Elements that the editor library doesn't support. During editing, each is represented by a placeholder picture. */
const UNSUPPORTED_TAGS = 'hr, video'

function placeholderFor(element: Element): string {
  const picture = document.createElement('img')
  picture.src = element.getAttribute('poster') || EMPTY_PICTURE
  picture.alt = element.matches('hr') ? '分隔线' : '视频'
  picture.dataset.kept = element.outerHTML
  return picture.outerHTML
}
export const DIVIDER = placeholderFor(document.createElement('hr'))

/**
 * Replaces a placeholder picture with the element that it represents. Pasted pictures can carry any `data-kept` value,
 * so only `UNSUPPORTED_TAGS` elements are restored, and without text.
 */
function restoreElement(picture: HTMLElement) {
  const kept = parseHtml(picture.dataset.kept!).content.firstElementChild
  if (!kept?.matches(UNSUPPORTED_TAGS)) return picture.remove()
  const sources = [...kept.querySelectorAll('source')]
  kept.textContent = ''
  kept.append(...sources)
  picture.replaceWith(kept)
}

/** Converts stored HTML for the editor. `isAllowedPicture` decides which picture addresses are allowed. */
export function toEditable(html: string, isAllowedPicture: (address: string) => boolean): DocumentFragment {
  const { content } = parseHtml(safeHtml(html))
  for (const picture of content.querySelectorAll('img:not([data-kept])'))
    if (!isAllowedPicture(picture.getAttribute('src')!)) picture.remove()
  for (const element of content.querySelectorAll(UNSUPPORTED_TAGS))
    element.outerHTML = element.parentElement ? placeholderFor(element) : `<p>${placeholderFor(element)}</p>`
  return document.importNode(content, true)
}

export const isBlank = (text: ParentNode & Node) =>
  !text.textContent?.trim() && !text.querySelector(`img, ${UNSUPPORTED_TAGS}`)

/** Maps the editor library's short tags to those of stored texts. */
const storedTags: Record<string, string> = { b: 'strong', i: 'em', u: 'ins' }

export function toStoredHtml(html: string): string {
  const text = parseHtml(html)
  text.content.querySelectorAll<HTMLElement>('[data-kept]').forEach(restoreElement)
  // A `<br>` at the end of a line only holds the cursor; alone, or after another `<br>`, it is an empty line.
  for (const end of text.content.querySelectorAll('br'))
    if (!end.nextSibling && end.previousSibling && end.previousSibling.nodeName !== 'BR') end.remove()
  return safeHtml(text.innerHTML)
    .replace(/<(\/?)([biu])(?=[ >])/g, (_, slash: string, tag: string) => `<${slash}${storedTags[tag]}`)
    .replace(/<p[^>]*><\/p>/g, '') // left over where a divider has split a paragraph
}

/** Like `toStored`, but returns an empty string for text without content, so that forms can check for it. */
export function toStoredOrEmpty(html: string): string {
  const text = toStoredHtml(html)
  return isBlank(parseHtml(text).content) ? '' : text
}
