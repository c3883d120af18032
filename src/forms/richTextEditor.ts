import Squire from 'squire-rte'
import { onBeforeUnmount, onMounted, reactive, ref, type Ref } from 'vue'
import { isBlank, parseHtml, toEditableFragment, toStoredHtmlOrEmpty } from './editorHtml'
import { createUneditedPartRestorer } from './uneditedParts'

export interface EditorContent {
  html: string
  text: string
  /** HTML of each paragraph. */
  delta: string[]
}

const UNDO_STATE_DELAY_MS = 600
const CURSOR_MARGIN_PX = 8
/** Tags that the editor library uses for inline formats. */
const inlineTags = { bold: 'B', italic: 'I', ins: 'U' } as const
export type Format = keyof typeof inlineTags | 'heading' | 'center' | 'right'

const PARAGRAPH_SELECTOR = 'p, div, h1, h2, h3, h4, h5, h6'
const isParagraph = (it: Element) => it.matches(PARAGRAPH_SELECTOR)

function replaceTag(element: Element, tag: string): Element {
  const replacement = document.createElement(tag)
  for (const { name, value } of element.attributes) replacement.setAttribute(name, value)
  replacement.append(...element.childNodes)
  element.replaceWith(replacement)
  return replacement
}

/**
 * Scrolls the text if the cursor is above its visible part or below `maxBottom`, a position in the viewport. Browsers
 * don't do that when a script has moved the cursor.
 */
export function scrollCursorIntoView(scrollContainer: HTMLElement, cursor: DOMRect, maxBottom: number) {
  const distanceAbove = scrollContainer.getBoundingClientRect().top - cursor.top
  const distanceBelow = cursor.bottom - maxBottom
  if (distanceBelow > 0) scrollContainer.scrollTop += distanceBelow + CURSOR_MARGIN_PX
  else if (distanceAbove > 0) scrollContainer.scrollTop -= distanceAbove + CURSOR_MARGIN_PX
}

interface EditorOptions {
  onCursorMove?: () => void
  onInput?: () => void
  /** If false, pictures are removed from the initial content and from pasted content. */
  allowsPictures?: boolean
}

/** Turns the element `area` into a rich text editor. `initialContent` is HTML. */
export function useRichTextEditor(
  area: Readonly<Ref<HTMLElement | null>>,
  initialContent: string,
  { onCursorMove, onInput, allowsPictures = true }: EditorOptions,
) {
  let editor: Squire
  /** HTML that the editor produces for `initialContent`, to detect whether the user has changed anything. */
  let initialHtml: string | undefined
  let restoreUneditedParts: ReturnType<typeof createUneditedPartRestorer> | undefined
  let undoStateTimer: ReturnType<typeof setTimeout> | undefined
  /** Whether an input method is composing characters, e.g. from pinyin. */
  let isComposing = false
  const activeFormats = reactive<Record<Format, boolean>>({
    bold: false,
    italic: false,
    ins: false,
    heading: false,
    center: false,
    right: false,
  })
  const history = reactive({ canUndo: false, canRedo: false })
  const isEmpty = ref(isBlank(parseHtml(initialContent).content))

  function elementAtCursor(): Element {
    const { startContainer: node } = editor.getSelection()
    return node instanceof Element ? node : node.parentElement!
  }
  /**
   * Returns the cursor's position in the viewport, or that of its line if the line is empty and the cursor has none.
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

  function setHeading(isHeading: boolean) {
    const blocks: HTMLElement[] = []
    const savesUndoState = true
    editor.forEachBlock((block) => {
      if (isParagraph(block)) blocks.push(block)
    }, savesUndoState)
    const { startContainer, startOffset, endContainer, endOffset } = editor.getSelection()
    const replacements = new Map<Node, Node>(blocks.map((block) => [block, replaceTag(block, isHeading ? 'h2' : 'p')]))
    // The selection starts and ends in text nodes, which have moved to the new elements, or in an empty paragraph, which
    // has been replaced.
    const selection = document.createRange()
    selection.setStart(replacements.get(startContainer) ?? startContainer, startOffset)
    selection.setEnd(replacements.get(endContainer) ?? endContainer, endOffset)
    editor.setSelection(selection).focus()
    updateActiveFormats()
  }

  function toggle(format: Format) {
    const isNowActive = !activeFormats[format]
    activeFormats[format] = isNowActive
    if (format === 'heading') setHeading(isNowActive)
    else if (format === 'center' || format === 'right') editor.setTextAlignment(isNowActive ? format : '')
    else if (isNowActive) editor.changeFormat({ tag: inlineTags[format] })
    else editor.changeFormat(null, { tag: inlineTags[format] })
  }

  function moveCursorBehind(node: Node) {
    const cursorRange = document.createRange()
    cursorRange.setStartAfter(node)
    editor.setSelection(cursorRange).focus()
  }

  /** Inserts a picture or a divider on its own line and places the cursor behind it. */
  function insert(html: string) {
    const line = elementAtCursor().closest(PARAGRAPH_SELECTOR)!
    const textBeforeCursor = editor.getSelection().cloneRange()
    textBeforeCursor.collapse(true)
    textBeforeCursor.setStart(line, 0)
    const isAtStart = isBlank(textBeforeCursor.cloneContents())
    if (isAtStart && !isBlank(line) && line !== area.value) {
      // `insertHTML` would remove the heading format or alignment of the text that follows.
      saveUndoState()
      line.before(toEditableFragment(`<p>${html}</p>`, isAllowedPicture))
    } else editor.insertHTML(`${isAtStart ? '' : '<p></p>'}<p>${html}</p><p></p>`)
    // An upload may finish while the form is being submitted: don't open the keyboard then.
    if (!area.value?.closest('[inert]')) editor.focus()
  }

  /** Saves an undo state before a change that bypasses the editor library. */
  const saveUndoState = () => void editor.saveUndoState()
  const undo = () => void editor.undo()
  const redo = () => void editor.redo()

  /**
   * Data URLs contain the whole picture and can be megabytes long, so pasted pictures with a data URL are removed.
   * Those in the initial content are kept.
   */
  const isAllowedPicture = (url: string) => allowsPictures && (!url.startsWith('data:') || initialContent.includes(url))
  const createEditor = (element: HTMLElement) =>
    new Squire(element, {
      blockTag: 'P',
      addLinks: false,
      sanitizeToDOMFragment: (html) => toEditableFragment(html, isAllowedPicture),
      // Each undo state is a copy of the whole text, including its data URLs.
      undo: { documentSizeThreshold: 1_000_000, undoLimit: 5 },
    })

  /** Returns the edited text as HTML for the server. Unedited parts stay as they were in `initialContent`. */
  function htmlToStore(): string {
    const editorHtml = editor.getHTML()
    const html = toStoredHtmlOrEmpty(editorHtml)
    if (!html || !initialContent) return html
    if (editorHtml === initialHtml) return initialContent
    // A second editor, which isn't on the page, converts the parts of `initialContent` for comparison.
    restoreUneditedParts ??= createUneditedPartRestorer(initialContent, createEditor(document.createElement('div')))
    return restoreUneditedParts(html)
  }
  function content(): EditorContent {
    const html = htmlToStore()
    return {
      html,
      text: area.value!.innerText.trim(),
      delta: Array.from(parseHtml(html).content.children, (it) => it.outerHTML),
    }
  }

  /**
   * The editor library saves undo states on key events, which phone keyboards don't send. This saves one when the user
   * pauses typing, except after an undo: that would discard the redo states.
   */
  function scheduleUndoState() {
    clearTimeout(undoStateTimer)
    undoStateTimer = setTimeout(() => {
      if (!isComposing && !history.canRedo) editor.modifyDocument(() => editor.saveUndoState())
    }, UNDO_STATE_DELAY_MS)
  }

  onMounted(() => {
    editor = createEditor(area.value!)
    for (const event of ['cursor', 'select']) editor.addEventListener(event, updateActiveFormats)
    if (onCursorMove) editor.addEventListener('cursor', onCursorMove)
    editor.addEventListener(
      'undoStateChange',
      (event) => void (event instanceof CustomEvent && Object.assign(history, event.detail)),
    )
    editor
      .addEventListener('compositionstart', () => (isComposing = true))
      .addEventListener('compositionend', () => (isComposing = false))
    editor.addEventListener('input', () => {
      isEmpty.value = isBlank(area.value!)
      scheduleUndoState()
      onInput?.()
    })
    editor.setHTML(initialContent)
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
    isEmpty,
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
