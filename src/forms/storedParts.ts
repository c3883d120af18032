import type Squire from 'squire-rte'
import { TAGS } from '@/utils/safeHtml'
import { toStoredHtml, isBlank, parseHtml } from './editorHtml'

interface Part {
  original: string
  /** HTML that the editor produces for this part; undefined if the editor can't show it. */
  written?: string
}

function htmlOf(node: Node): string {
  const holder = parseHtml('')
  holder.content.append(node)
  return holder.innerHTML
}

/**
 * Preserves the original HTML of all parts of a stored text that the user doesn't edit: the editor rewrites HTML and
 * drops what it doesn't support, such as links. A second editor instance converts each part in advance; the returned
 * function replaces unchanged parts of the edited HTML with their originals.
 */
export function preserveUneditedParts(text: string, editor: Squire): (written: string) => string {
  const parts: Part[] = []
  function addParts(part: Element) {
    const original = part.outerHTML
    editor.setHTML(original)
    const written = toStoredHtml(editor.getHTML())
    const { content } = parseHtml(written)
    // The editor has removed a wrapper element: compare its children instead.
    if (content.children.length > 1) return Array.from(part.children).forEach(addParts)
    const isSeen = !isBlank(content) || TAGS.includes(part.localName)
    parts.push({ original, written: isSeen ? written : undefined })
  }
  Array.from(parseHtml(text).content.children).forEach(addParts)
  editor.destroy()

  return (written) => {
    const editedParts = [...parseHtml(written).content.childNodes].map(htmlOf)
    // Different originals can produce the same HTML, so parts are matched in order, by longest common subsequence:
    // `matches[part][editedIndex]` is the number of parts from `part` on that appear unchanged from `editedIndex` on.
    const matches = Array.from({ length: parts.length + 1 }, () => new Uint16Array(editedParts.length + 1))
    for (let part = parts.length - 1; part >= 0; part--)
      for (let editedIndex = editedParts.length - 1; editedIndex >= 0; editedIndex--)
        matches[part]![editedIndex] =
          parts[part]!.written === editedParts[editedIndex]
            ? matches[part + 1]![editedIndex + 1]! + 1
            : Math.max(matches[part + 1]![editedIndex]!, matches[part]![editedIndex + 1]!)

    let result = ''
    for (let partIndex = 0, editedIndex = 0; partIndex < parts.length || editedIndex < editedParts.length;) {
      const part = parts[partIndex]
      const isUnseen = part && part.written === undefined
      if (part && (isUnseen || part.written === editedParts[editedIndex])) {
        result += part.original
        if (!isUnseen) editedIndex++
        partIndex++
        continue
      }
      const longestMatch = matches[partIndex]![editedIndex]
      const isChanged = matches[partIndex + 1]?.[editedIndex + 1] === longestMatch
      const isNew = matches[partIndex]![editedIndex + 1] === longestMatch
      if (isChanged || !isNew) partIndex++
      if (isChanged || isNew) result += editedParts[editedIndex++]
    }
    return result
  }
}
