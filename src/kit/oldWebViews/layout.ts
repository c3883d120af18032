import './layout.css'

type StyledElement = HTMLElement | SVGElement
const SIDES = ['marginTop', 'marginRight', 'marginBottom', 'marginLeft'] as const
type Margins = Partial<Record<(typeof SIDES)[number], number>>

/** Parts of the margin of an element, which is `ownMargins` + `gaps` - `compensation`. */
interface MarginParts {
  /** Margins from the style sheet. */
  ownMargins: Margins
  /** Gaps to the neighbours in a flex container. */
  gaps: Margins
  /** For containers that wrap: the superfluous gaps at the end of each line and below the last line. */
  compensation: Margins
}
const marginsByElement = new WeakMap<StyledElement, MarginParts>()
function marginPartsOf(element: StyledElement) {
  let marginParts = marginsByElement.get(element)
  if (!marginParts) {
    const style = getComputedStyle(element)
    marginParts = {
      ownMargins: Object.fromEntries(SIDES.map((side) => [side, parseFloat(style[side])])),
      gaps: {},
      compensation: {},
    }
    marginsByElement.set(element, marginParts)
  }
  return marginParts
}

/** Wider margins are left unchanged: they are probably `auto`, which `getComputedStyle` returns in pixels. */
const MAX_MARGIN_PX = 32
function setMargins(element: StyledElement) {
  const { ownMargins, gaps, compensation } = marginPartsOf(element)
  for (const side of SIDES) {
    const addedMargin = (gaps[side] ?? 0) - (compensation[side] ?? 0)
    element.style[side] =
      addedMargin && ownMargins[side]! <= MAX_MARGIN_PX ? `${ownMargins[side]! + addedMargin}px` : ''
  }
}

const isInFlow = (node: Node) => node instanceof Element && !/absolute|fixed/.test(getComputedStyle(node).position)

/**
 * Calculates the margins that replace the gaps of a flex container, and returns the elements that need them. Next to a
 * text node, which can't have margins, the other neighbour gets the whole gap.
 */
function calculateMargins(
  container: StyledElement,
  isColumn: boolean,
  { columnGap, rowGap, flexWrap }: CSSStyleDeclaration,
): StyledElement[] {
  const canWrap = flexWrap === 'wrap'
  const gap = parseFloat(isColumn ? rowGap : columnGap) || 0
  const lineGap = (canWrap && parseFloat(rowGap)) || 0
  if (!gap && !lineGap) return []
  const [before, after] = isColumn ? (['marginTop', 'marginBottom'] as const) : (['marginLeft', 'marginRight'] as const)
  const nodes = [...container.childNodes].filter((it) => (it instanceof Text ? it.data.trim() : isInFlow(it)))
  nodes.forEach((node, index) => {
    if (node instanceof Text) return
    const gaps: Margins = { [after]: canWrap || nodes[index + 1] ? gap : 0 }
    if (nodes[index - 1] instanceof Text) gaps[before] = gap
    if (lineGap) gaps.marginBottom = lineGap
    marginPartsOf(node as StyledElement).gaps = gaps
  })
  const items = nodes.filter((it) => !(it instanceof Text)) as StyledElement[]
  if (!canWrap) return items
  marginPartsOf(container).compensation = { marginRight: gap, marginBottom: lineGap }
  return [...items, container]
}

/** Converts the grid layout of a button into flex, because buttons can't be grid containers before Chrome 83. */
const toFlexStyle = ({ display, alignItems, alignContent, justifyItems }: CSSStyleDeclaration) => ({
  display: display.replace('grid', 'flex'),
  flexDirection: 'column',
  alignItems: justifyItems.replace('end', 'flex-end'),
  justifyContent: alignContent === 'normal' ? alignItems : alignContent,
})

/**
 * Replaces the gaps of those elements that are flex containers, or buttons with a grid layout, with margins. Reads all
 * styles before changing any: otherwise the browser would recalculate the layout of the whole page for each element.
 */
function replaceGaps(elements: Iterable<StyledElement>) {
  const elementsWithMargins = new Set<StyledElement>()
  const gridButtons: [StyledElement, Partial<CSSStyleDeclaration>][] = []
  for (const container of elements) {
    const style = getComputedStyle(container)
    const isGridButton = style.display.endsWith('grid') && container instanceof HTMLButtonElement
    if (isGridButton) gridButtons.push([container, toFlexStyle(style)])
    if (isGridButton || style.display.endsWith('flex'))
      for (const element of calculateMargins(
        container,
        isGridButton || style.flexDirection.startsWith('column'),
        style,
      ))
        elementsWithMargins.add(element)
  }
  for (const [button, style] of gridButtons) Object.assign(button.style, style)
  elementsWithMargins.forEach(setMargins)
}

function supportsFlexGap() {
  const box = document.createElement('div')
  box.style.cssText = 'position: absolute; display: flex; flex-direction: column; row-gap: 1px'
  box.append(document.createElement('i'), document.createElement('i'))
  document.body.append(box)
  const height = box.scrollHeight
  box.remove()
  return height > 0
}

/** Emulates `gap` in flex containers for browsers that don't support it, where adjacent elements would touch. */
export function emulateFlexGap() {
  if (supportsFlexGap()) return
  replaceGaps(document.body.querySelectorAll<StyledElement>('*'))
  new MutationObserver((changes) => {
    const changedElements = new Set<StyledElement>()
    for (const { target, addedNodes } of changes) {
      changedElements.add(target as StyledElement)
      for (const node of addedNodes)
        if (node instanceof Element)
          for (const element of [node, ...node.querySelectorAll('*')]) changedElements.add(element as StyledElement)
    }
    replaceGaps(changedElements)
  }).observe(document.body, { childList: true, subtree: true })
}
