import Squire from 'squire-rte'
import { onBeforeUnmount, onMounted, reactive, ref, type Ref } from 'vue'
import { isBlank, parse, toEditable, toStored } from './editorHtml'
import { keepParts } from './storedParts'

/** What the editor hands to its page. */
export interface EditorContent {
  html: string
  text: string
  /** The same text as a list of its paragraphs in HTML. */
  delta: string[]
}

const PAUSE = 600
const inlineTags = { bold: 'B', italic: 'I', ins: 'U' } as const
export type Format = keyof typeof inlineTags | 'heading' | 'center' | 'right'

const PARAGRAPHS = 'p, div, h1, h2, h3, h4, h5, h6'
const isParagraph = (it: Element) => it.matches(PARAGRAPHS)

function rename(element: Element, tag: string): Element {
  const renamed = document.createElement(tag)
  for (const { name, value } of element.attributes) renamed.setAttribute(name, value)
  renamed.append(...element.childNodes)
  element.replaceWith(renamed)
  return renamed
}

/** Scrolls a page until the cursor stands between its top and this line: browsers don't when code has set the cursor. */
export function keepInSight(box: HTMLElement, cursor: DOMRect, lowest: number) {
  const above = box.getBoundingClientRect().top - cursor.top
  const below = cursor.bottom - lowest
  if (below > 0) box.scrollTop += below + 8
  else if (above > 0) box.scrollTop -= above + 8
}

interface EditorOptions {
  /** The cursor has moved. */
  onCursor?: () => void
  /** The text has changed. */
  onInput?: () => void
  /** Without them, pasted ones are left out. */
  hasPictures?: boolean
}

/** Makes the area editable, starting with this text. */
export function useRichTextEditor(
  area: Readonly<Ref<HTMLElement | null>>,
  start: string,
  { onCursor, onInput, hasPictures = true }: EditorOptions,
) {
  let editor: Squire
  /** The text as the editor writes it before anybody has changed it. */
  let untouched: string | undefined
  let restoreParts: ReturnType<typeof keepParts> | undefined
  let pause: ReturnType<typeof setTimeout> | undefined
  let composing = false
  /** Which formats are on at the cursor. */
  const marks = reactive<Record<Format, boolean>>({
    bold: false,
    italic: false,
    ins: false,
    heading: false,
    center: false,
    right: false,
  })
  const history = reactive({ canUndo: false, canRedo: false })
  const blank = ref(isBlank(parse(start).content))

  function elementAtCursor(): Element {
    const { startContainer: node } = editor.getSelection()
    return node instanceof Element ? node : node.parentElement!
  }
  /** Where the cursor stands on the screen; an empty line only knows itself. */
  const cursorPlace = () => editor.getSelection().getClientRects()[0] ?? elementAtCursor().getBoundingClientRect()

  function readMarks() {
    marks.bold = editor.hasFormat(inlineTags.bold)
    marks.italic = editor.hasFormat(inlineTags.italic)
    marks.ins = editor.hasFormat(inlineTags.ins)
    marks.heading = editor.hasFormat('H2')
    const { textAlign } = getComputedStyle(elementAtCursor())
    marks.center = textAlign === 'center'
    marks.right = textAlign === 'right'
  }

  function setHeading(on: boolean) {
    const blocks: HTMLElement[] = []
    editor.forEachBlock((block) => void (isParagraph(block) && blocks.push(block)), true)
    const { startContainer, startOffset, endContainer, endOffset } = editor.getSelection()
    const renamed = new Map<Node, Node>(blocks.map((block) => [block, rename(block, on ? 'h2' : 'p')]))
    // In an empty line the cursor stands in the paragraph itself, else in its text, which has moved as it was.
    const selection = document.createRange()
    selection.setStart(renamed.get(startContainer) ?? startContainer, startOffset)
    selection.setEnd(renamed.get(endContainer) ?? endContainer, endOffset)
    editor.setSelection(selection).focus()
    readMarks()
  }

  function toggle(format: Format) {
    const on = (marks[format] = !marks[format])
    if (format === 'heading') setHeading(on)
    else if (format === 'center' || format === 'right') editor.setTextAlignment(on ? format : '')
    else if (on) editor.changeFormat({ tag: inlineTags[format] })
    else editor.changeFormat(null, { tag: inlineTags[format] })
  }

  function moveBehind(node: Node) {
    const place = document.createRange()
    place.setStartAfter(node)
    editor.setSelection(place).focus()
  }

  /** Puts a picture or a divider on a line of its own, with the cursor behind it. */
  function insert(html: string) {
    const line = elementAtCursor().closest(PARAGRAPHS)!
    const before = editor.getSelection().cloneRange()
    before.collapse(true)
    before.setStart(line, 0)
    const isAtStart = isBlank(before.cloneContents())
    if (isAtStart && !isBlank(line) && line !== area.value) {
      // The library would take away the heading or the alignment of what follows.
      remember()
      line.before(toEditable(`<p>${html}</p>`, mayHold))
    } else editor.insertHTML(`${isAtStart ? '' : '<p></p>'}<p>${html}</p><p></p>`)
    // A picture may arrive while the text waits to go out: then nobody writes on.
    if (!area.value?.closest('[inert]')) editor.focus()
  }

  /** Before a change from outside: undo comes back to here. */
  const remember = () => void editor.saveUndoState()
  const undo = () => void editor.undo()
  const redo = () => void editor.redo()

  /** New pictures have an address. Those that are written out are longer than all words: a text keeps its own, and no others. */
  const mayHold = (address: string) => hasPictures && (!address.startsWith('data:') || start.includes(address))
  const makeEditor = (box: HTMLElement) =>
    new Squire(box, {
      blockTag: 'P',
      addLinks: false,
      sanitizeToDOMFragment: (html) => toEditable(html, mayHold),
      // Each step back is a copy of the text with all that is written out in it.
      undo: { documentSizeThreshold: 1_000_000, undoLimit: 5 },
    })

  function stored(): string {
    const written = editor.getHTML()
    const html = toStored(written)
    if (!html || !start) return html
    if (written === untouched) return start
    restoreParts ??= keepParts(start, makeEditor(document.createElement('div')))
    return restoreParts(html)
  }
  function content(): EditorContent {
    const html = stored()
    return {
      html,
      text: area.value!.innerText.trim(),
      delta: Array.from(parse(html).content.children, (it) => it.outerHTML),
    }
  }

  /**
   * The library remembers a step at each key, which the keyboards of phones don't send: so it does when the user pauses. Not
   * after a step back, or there would be none forward any more.
   */
  function rememberPause() {
    clearTimeout(pause)
    pause = setTimeout(() => composing || history.canRedo || editor.modifyDocument(() => editor.saveUndoState()), PAUSE)
  }

  onMounted(() => {
    editor = makeEditor(area.value!)
    for (const event of ['cursor', 'select']) editor.addEventListener(event, readMarks)
    if (onCursor) editor.addEventListener('cursor', onCursor)
    editor.addEventListener(
      'undoStateChange',
      (event) => void (event instanceof CustomEvent && Object.assign(history, event.detail)),
    )
    editor
      .addEventListener('compositionstart', () => (composing = true))
      .addEventListener('compositionend', () => (composing = false))
    editor.addEventListener('input', () => {
      blank.value = isBlank(area.value!)
      rememberPause()
      onInput?.()
    })
    editor.setHTML(start)
    untouched = editor.getHTML()
  })
  onBeforeUnmount(() => {
    clearTimeout(pause)
    editor.blur()
    editor.destroy()
  })

  return { marks, history, blank, cursorPlace, moveBehind, toggle, insert, content, remember, undo, redo }
}
