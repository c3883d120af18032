import type Squire from 'squire-rte'
import { ALLOWED_TAGS } from '@/utils/safeHtml'
import { toStoredHtml, isBlank, parseHtml } from './editorHtml'

/** Paragraph or other element of the text before editing. */
interface OriginalPart {
  originalHtml: string
  /** HTML that the editor produces for this part; undefined if the editor can't show it. */
  editorHtml?: string
}

function toHtml(node: Node): string {
  const holder = parseHtml('')
  holder.content.append(node)
  return holder.innerHTML
}

/**
 * Returns a function that replaces the unedited parts of an edited text with their original HTML from `text`. The
 * editor rewrites all HTML and drops what it doesn't support, such as links. To recognise unedited parts, `editor`, an
 * instance that isn't in use, converts each part of `text` in advance.
 */
export function createUneditedPartRestorer(text: string, editor: Squire): (editedHtml: string) => string {
  const parts: OriginalPart[] = []
  function addParts(part: Element) {
    const originalHtml = part.outerHTML
    editor.setHTML(originalHtml)
    const partHtml = toStoredHtml(editor.getHTML())
    const { content } = parseHtml(partHtml)
    // The editor has replaced a wrapper element with its children: compare these instead.
    if (content.children.length > 1) return Array.from(part.children).forEach(addParts)
    // The editor also shows blank paragraphs, and the user can remove them.
    const canBeShown = !isBlank(content) || ALLOWED_TAGS.includes(part.localName)
    parts.push({ originalHtml, editorHtml: canBeShown ? partHtml : undefined })
  }
  Array.from(parseHtml(text).content.children).forEach(addParts)
  editor.destroy()

  return (editedHtml) => {
    const editedParts = [...parseHtml(editedHtml).content.childNodes].map(toHtml)
    // Different originals can produce the same HTML, so parts are matched in order, by longest common subsequence:
    // `matches[partIndex][editedIndex]` is the number of parts from `partIndex` on that appear unchanged from
    // `editedIndex` on.
    const matches = Array.from({ length: parts.length + 1 }, () => new Uint16Array(editedParts.length + 1))
    for (let partIndex = parts.length - 1; partIndex >= 0; partIndex--)
      for (let editedIndex = editedParts.length - 1; editedIndex >= 0; editedIndex--)
        matches[partIndex]![editedIndex] =
          parts[partIndex]!.editorHtml === editedParts[editedIndex]
            ? matches[partIndex + 1]![editedIndex + 1]! + 1
            : Math.max(matches[partIndex + 1]![editedIndex]!, matches[partIndex]![editedIndex + 1]!)

    let result = ''
    let partIndex = 0
    let editedIndex = 0
    while (partIndex < parts.length || editedIndex < editedParts.length) {
      const part = parts[partIndex]
      const isHidden = part && part.editorHtml === undefined
      if (part && (isHidden || part.editorHtml === editedParts[editedIndex])) {
        result += part.originalHtml
        if (!isHidden) editedIndex++
        partIndex++
        continue
      }
      // The next edited part is a changed version of the original part, or a new one. If it is neither, the user has
      // removed the original part.
      const longestMatch = matches[partIndex]![editedIndex]
      const isChanged = matches[partIndex + 1]?.[editedIndex + 1] === longestMatch
      const isNew = matches[partIndex]![editedIndex + 1] === longestMatch
      if (isChanged || !isNew) partIndex++
      if (isChanged || isNew) result += editedParts[editedIndex++]
    }
    return result
  }
}
