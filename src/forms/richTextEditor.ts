import Squire from 'squire-rte'
import { onBeforeUnmount, onMounted, reactive, ref, type Ref } from 'vue'
import { isBlank, parseHtml, toEditable, toStoredOrEmpty } from './editorHtml'
import { preserveUneditedParts } from './storedParts'

export interface EditorContent {
  html: string
  text: string
  /** HTML of each paragraph. */
  delta: string[]
}

const UNDO_STATE_DELAY = 600
const inlineTags = { bold: 'B', italic: 'I', ins: 'U' } as const
export type Format = keyof typeof inlineTags | 'heading' | 'center' | 'right'

const PARAGRAPHS = 'p, div, h1, h2, h3, h4, h5, h6'
const isParagraph = (it: Element) => it.matches(PARAGRAPHS)

function replaceTag(element: Element, tag: string): Element {
  const renamed = document.createElement(tag)
  for (const { name, value } of element.attributes) renamed.setAttribute(name, value)
  renamed.append(...element.childNodes)
  element.replaceWith(renamed)
  return renamed
}

/**
 * Scrolls the page until the cursor is visible between its top and `lowest`. Browsers don't do that when a script has
 * set the cursor.
 */
export function scrollCursorIntoView(box: HTMLElement, cursor: DOMRect, lowest: number) {
  const above = box.getBoundingClientRect().top - cursor.top
  const below = cursor.bottom - lowest
  if (below > 0) box.scrollTop += below + 8
  else if (above > 0) box.scrollTop -= above + 8
}

interface EditorOptions {
  onCursor?: () => void
  onInput?: () => void
  /** False removes pictures from pasted content. */
  hasPictures?: boolean
}

/** Turns `area` into a rich text editor with `start` as its initial content. */
export function useRichTextEditor(
  area: Readonly<Ref<HTMLElement | null>>,
  start: string,
  { onCursor, onInput, hasPictures = true }: EditorOptions,
) {
  let editor: Squire
  /** HTML that the editor produces for the initial content, to detect whether the user has changed anything. */
  let initialHtml: string | undefined
  let restoreParts: ReturnType<typeof preserveUneditedParts> | undefined
  let undoStateTimer: ReturnType<typeof setTimeout> | undefined
  let composing = false
  /** Formats active at the cursor. */
  const activeFormats = reactive<Record<Format, boolean>>({
    bold: false,
    italic: false,
    ins: false,
    heading: false,
    center: false,
    right: false,
  })
  const history = reactive({ canUndo: false, canRedo: false })
  const blank = ref(isBlank(parseHtml(start).content))

  function elementAtCursor(): Element {
    const { startContainer: node } = editor.getSelection()
    return node instanceof Element ? node : node.parentElement!
  }
  /**
   * Position of the cursor in the viewport. A cursor in an empty line has no rectangle of its own, so that of the line
   * is used.
   */
  const cursorRectangle = () => editor.getSelection().getClientRects()[0] ?? elementAtCursor().getBoundingClientRect()

  function updateActiveFormats() {
    activeFormats.bold = editor.hasFormat(inlineTags.bold)
    activeFormats.italic = editor.hasFormat(inlineTags.italic)
    activeFormats.ins = editor.hasFormat(inlineTags.ins)
    activeFormats.heading = editor.hasFormat('H2')
    const { textAlign } = getComputedStyle(elementAtCursor())
    activeFormats.center = textAlign === 'center'
    activeFormats.right = textAlign === 'right'
  }

  function setHeading(on: boolean) {
    const blocks: HTMLElement[] = []
    editor.forEachBlock((block) => void (isParagraph(block) && blocks.push(block)), true)
    const { startContainer, startOffset, endContainer, endOffset } = editor.getSelection()
    const renamed = new Map<Node, Node>(blocks.map((block) => [block, replaceTag(block, on ? 'h2' : 'p')]))
    // In an empty line the selection is in the paragraph element, which has been replaced; otherwise in a text node,
    // which has only moved.
    const selection = document.createRange()
    selection.setStart(renamed.get(startContainer) ?? startContainer, startOffset)
    selection.setEnd(renamed.get(endContainer) ?? endContainer, endOffset)
    editor.setSelection(selection).focus()
    updateActiveFormats()
  }

  function toggle(format: Format) {
    const on = (activeFormats[format] = !activeFormats[format])
    if (format === 'heading') setHeading(on)
    else if (format === 'center' || format === 'right') editor.setTextAlignment(on ? format : '')
    else if (on) editor.changeFormat({ tag: inlineTags[format] })
    else editor.changeFormat(null, { tag: inlineTags[format] })
  }

  function moveCursorBehind(node: Node) {
    const cursorRange = document.createRange()
    cursorRange.setStartAfter(node)
    editor.setSelection(cursorRange).focus()
  }

  /** Inserts a picture or a divider on its own line and places the cursor behind it. */
  function insert(html: string) {
    const line = elementAtCursor().closest(PARAGRAPHS)!
    const before = editor.getSelection().cloneRange()
    before.collapse(true)
    before.setStart(line, 0)
    const isAtStart = isBlank(before.cloneContents())
    if (isAtStart && !isBlank(line) && line !== area.value) {
      // `insertHTML` would remove the heading format or alignment of the text that follows.
      saveUndoState()
      line.before(toEditable(`<p>${html}</p>`, isAllowedPicture))
    } else editor.insertHTML(`${isAtStart ? '' : '<p></p>'}<p>${html}</p><p></p>`)
    // An upload may finish while the form is being submitted: don't open the keyboard then.
    if (!area.value?.closest('[inert]')) editor.focus()
  }

  /** Saves an undo state before a change that bypasses the editor library. */
  const saveUndoState = () => void editor.saveUndoState()
  const undo = () => void editor.undo()
  const redo = () => void editor.redo()

  /**
   * New pictures are referenced by address. Data URLs are longer than any text, so only those already in the initial
   * content are kept.
   */
  const isAllowedPicture = (address: string) => hasPictures && (!address.startsWith('data:') || start.includes(address))
  const makeEditor = (box: HTMLElement) =>
    new Squire(box, {
      blockTag: 'P',
      addLinks: false,
      sanitizeToDOMFragment: (html) => toEditable(html, isAllowedPicture),
      // Each undo state is a copy of the whole text, including its data URLs.
      undo: { documentSizeThreshold: 1_000_000, undoLimit: 5 },
    })

  function storedHtml(): string {
    const written = editor.getHTML()
    const html = toStoredOrEmpty(written)
    if (!html || !start) return html
    if (written === initialHtml) return start
    restoreParts ??= preserveUneditedParts(start, makeEditor(document.createElement('div')))
    return restoreParts(html)
  }
  function content(): EditorContent {
    const html = storedHtml()
    return {
      html,
      text: area.value!.innerText.trim(),
      delta: Array.from(parseHtml(html).content.children, (it) => it.outerHTML),
    }
  }

  /**
   * The library saves undo states on key events, which phone keyboards don't send. So save one whenever the user
   * pauses, except after an undo: that would discard the redo states.
   */
  function scheduleUndoState() {
    clearTimeout(undoStateTimer)
    undoStateTimer = setTimeout(
      () => composing || history.canRedo || editor.modifyDocument(() => editor.saveUndoState()),
      UNDO_STATE_DELAY,
    )
  }

  onMounted(() => {
    editor = makeEditor(area.value!)
    for (const event of ['cursor', 'select']) editor.addEventListener(event, updateActiveFormats)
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
      scheduleUndoState()
      onInput?.()
    })
    editor.setHTML(start)
    initialHtml = editor.getHTML()
  })
  onBeforeUnmount(() => {
    clearTimeout(undoStateTimer)
    editor.blur()
    editor.destroy()
  })

  return {
    activeFormats,
    history,
    blank,
    cursorRectangle,
    moveCursorBehind,
    toggle,
    insert,
    content,
    saveUndoState,
    undo,
    redo,
  }
}
