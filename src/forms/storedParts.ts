import type Squire from 'squire-rte'
import { TAGS } from '@/utils/safeHtml'
import { asStored, isBlank, parse } from './editorHtml'

interface Part {
  kept: string
  /** HTML that the editor produces for this part; undefined if the editor can't show it. */
  written?: string
}

function htmlOf(node: Node): string {
  const holder = parse('')
  holder.content.append(node)
  return holder.innerHTML
}

/**
 * Preserves the original HTML of all parts of a stored text that the user doesn't edit: the editor rewrites HTML and
 * drops what it doesn't support, such as links. A second editor instance converts each part in advance; the returned
 * function replaces unchanged parts of the edited HTML with their originals.
 */
export function keepParts(text: string, editor: Squire): (written: string) => string {
  const parts: Part[] = []
  function learn(part: Element) {
    const kept = part.outerHTML
    editor.setHTML(kept)
    const written = asStored(editor.getHTML())
    const { content } = parse(written)
    // The editor has removed a wrapper element: compare its children instead.
    if (content.children.length > 1) return Array.from(part.children).forEach(learn)
    const isSeen = !isBlank(content) || TAGS.includes(part.localName)
    parts.push({ kept, written: isSeen ? written : undefined })
  }
  Array.from(parse(text).content.children).forEach(learn)
  editor.destroy()

  return (written) => {
    const now = [...parse(written).content.childNodes].map(htmlOf)
    // Different originals can produce the same HTML, so parts are matched in order, by longest common subsequence:
    // `same[part][next]` is the number of parts from `part` on that appear unchanged from `next` on.
    const same = Array.from({ length: parts.length + 1 }, () => new Uint16Array(now.length + 1))
    for (let part = parts.length - 1; part >= 0; part--)
      for (let next = now.length - 1; next >= 0; next--)
        same[part]![next] =
          parts[part]!.written === now[next]
            ? same[part + 1]![next + 1]! + 1
            : Math.max(same[part + 1]![next]!, same[part]![next + 1]!)

    let result = ''
    for (let at = 0, next = 0; at < parts.length || next < now.length;) {
      const part = parts[at]
      const isUnseen = part && part.written === undefined
      if (part && (isUnseen || part.written === now[next])) {
        result += part.kept
        if (!isUnseen) next++
        at++
        continue
      }
      const most = same[at]![next]
      const isChanged = same[at + 1]?.[next + 1] === most
      const isNew = same[at]![next + 1] === most
      if (isChanged || !isNew) at++
      if (isChanged || isNew) result += now[next++]
    }
    return result
  }
}
