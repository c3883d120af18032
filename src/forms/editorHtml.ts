/** The way of a text from the server into the editor and back. It is cleaned in both directions. */
import { EMPTY_PICTURE, safeHtml } from '@/utils/safeHtml'

/** In a template nothing loads or runs. */
export const parse = (html: string) => Object.assign(document.createElement('template'), { innerHTML: html })

/** The editing library holds text and pictures only: while a text is edited, a picture stands for each of these. */
const KEPT = 'hr, video'

function standInFor(element: Element): string {
  const picture = document.createElement('img')
  picture.src = element.getAttribute('poster') || EMPTY_PICTURE
  picture.alt = element.matches('hr') ? '分隔线' : '视频'
  picture.dataset.kept = element.outerHTML
  return picture.outerHTML
}
export const DIVIDER = standInFor(document.createElement('hr'))

/** Puts back what a picture stands for. A pasted one may claim to stand for anything, also for words that nobody sees. */
function bringBack(picture: HTMLElement) {
  const kept = parse(picture.dataset.kept!).content.firstElementChild
  if (!kept?.matches(KEPT)) return picture.remove()
  const sources = [...kept.querySelectorAll('source')]
  kept.textContent = ''
  kept.append(...sources)
  picture.replaceWith(kept)
}

/** `mayHold` says which pictures the text takes. */
export function toEditable(html: string, mayHold: (address: string) => boolean): DocumentFragment {
  const { content } = parse(safeHtml(html))
  for (const picture of content.querySelectorAll('img:not([data-kept])'))
    if (!mayHold(picture.getAttribute('src')!)) picture.remove()
  for (const element of content.querySelectorAll(KEPT))
    element.outerHTML = element.parentElement ? standInFor(element) : `<p>${standInFor(element)}</p>`
  return document.importNode(content, true)
}

export const isBlank = (text: ParentNode & Node) => !text.textContent?.trim() && !text.querySelector(`img, ${KEPT}`)

/** What stored texts use for the library's short tags. */
const storedTags: Record<string, string> = { b: 'strong', i: 'em', u: 'ins' }

/** What the editor has written, as it is stored. */
export function asStored(html: string): string {
  const text = parse(html)
  text.content.querySelectorAll<HTMLElement>('[data-kept]').forEach(bringBack)
  // At the end of a line a break only holds the cursor; alone, or after another one, it is an empty line.
  for (const end of text.content.querySelectorAll('br'))
    if (!end.nextSibling && end.previousSibling && end.previousSibling.nodeName !== 'BR') end.remove()
  return safeHtml(text.innerHTML)
    .replace(/<(\/?)([biu])(?=[ >])/g, (_, slash: string, tag: string) => `<${slash}${storedTags[tag]}`)
    .replace(/<p[^>]*><\/p>/g, '') // a divider has parted the paragraph in which it stood
}

/** A text without content is empty: forms check for that. */
export function toStored(html: string): string {
  const text = asStored(html)
  return isBlank(parse(text).content) ? '' : text
}
