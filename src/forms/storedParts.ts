import type Squire from 'squire-rte'
import { TAGS } from '@/utils/safeHtml'
import { asStored, isBlank, parse } from './editorHtml'

interface Part {
  kept: string
  /** What the editor makes of it; nothing of a part that it can't show. */
  written?: string
}

function htmlOf(node: Node): string {
  const holder = parse('')
  holder.content.append(node)
  return holder.innerHTML
}

/**
 * The editor has ways of its own to write the same, and leaves out what only other programs can write, as links. So a second
 * one tries what becomes of each part of a stored text; the answer gives back as it was whatever nobody has changed.
 */
export function keepParts(text: string, editor: Squire): (written: string) => string {
  const parts: Part[] = []
  function learn(part: Element) {
    const kept = part.outerHTML
    editor.setHTML(kept)
    const written = asStored(editor.getHTML())
    const { content } = parse(written)
    // Of a frame only what stands in it is left.
    if (content.children.length > 1) return Array.from(part.children).forEach(learn)
    const isSeen = !isBlank(content) || TAGS.includes(part.localName)
    parts.push({ kept, written: isSeen ? written : undefined })
  }
  Array.from(parse(text).content.children).forEach(learn)
  editor.destroy()

  return (written) => {
    const now = [...parse(written).content.childNodes].map(htmlOf)
    // Two parts may read the same and lead elsewhere, so they are known by their order: `same[part][next]` says how many of
    // the parts from this one on can be found unchanged from `next` on.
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
