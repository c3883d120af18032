import type Squire from 'squire-rte'
import { parse, toStored } from './editorHtml'

/**
 * The editor has ways of its own to write the same, and leaves out what only other programs can write, as links. So a second
 * one tries what becomes of each part of a stored text; the answer gives back as it was whatever nobody has changed.
 */
export function keepParts(text: string, editor: Squire): (written: string) => string {
  const parts = new Map<string, string>()
  function learn(part: Element) {
    editor.setHTML(part.outerHTML)
    const written = toStored(editor.getHTML())
    if (written) parts.set(written, part.outerHTML)
    // Of a frame only what stands in it is left.
    if (parse(written).content.children.length > 1) Array.from(part.children).forEach(learn)
  }
  Array.from(parse(text).content.children).forEach(learn)
  editor.destroy()

  return (written) => {
    const changed = parse(written)
    for (const part of Array.from(changed.content.children))
      part.replaceWith(parse(parts.get(part.outerHTML) ?? part.outerHTML).content)
    return changed.innerHTML
  }
}
