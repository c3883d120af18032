import './layout.css'

type StyledElement = HTMLElement | SVGElement
const SIDES = ['marginTop', 'marginRight', 'marginBottom', 'marginLeft'] as const
type Margins = Partial<Record<(typeof SIDES)[number], number>>

/** The final margins of an element are `ownMargins` + `gaps` - `compensation`. */
interface MarginParts {
  /** Margins from the style sheet. */
  ownMargins: Margins
  /** Gaps to the neighbours in a flex container. */
  gaps: Margins
  /** For containers with several lines: the gaps after the last element of a line and after the last line. */
  compensation: Margins
}
const marginsByElement = new WeakMap<StyledElement, MarginParts>()
function marginPartsOf(part: StyledElement) {
  let marginParts = marginsByElement.get(part)
  if (!marginParts) {
    const style = getComputedStyle(part)
    marginParts = {
      ownMargins: Object.fromEntries(SIDES.map((side) => [side, parseFloat(style[side])])),
      gaps: {},
      compensation: {},
    }
    marginsByElement.set(part, marginParts)
  }
  return marginParts
}

/** Margins wider than this are left unchanged. They are probably `auto`, which browsers report in pixels. */
const MAX_MARGIN_PX = 32
function setMargins(part: StyledElement) {
  const { ownMargins, gaps, compensation } = marginPartsOf(part)
  for (const side of SIDES) {
    const addedMargin = (gaps[side] ?? 0) - (compensation[side] ?? 0)
    part.style[side] = addedMargin && ownMargins[side]! <= MAX_MARGIN_PX ? `${ownMargins[side]! + addedMargin}px` : ''
  }
}

const isInFlow = (node: Node) => node instanceof Element && !/absolute|fixed/.test(getComputedStyle(node).position)

/**
 * Calculates the margins that replace the gaps of a flex container, and returns the elements that need them. Text nodes
 * can't have margins, so their neighbours get them.
 */
function planMargins(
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
  // The margins at the end of each line and below the last line are superfluous. Negative margins of the container
  // compensate for them.
  marginPartsOf(container).compensation = { marginRight: gap, marginBottom: lineGap }
  return [...items, container]
}

/** Translates the grid layout of a button into flex: before Chrome 83, buttons can't be grid containers. */
const asFlexBox = ({ display, alignItems, alignContent, justifyItems }: CSSStyleDeclaration) => ({
  display: display.replace('grid', 'flex'),
  flexDirection: 'column',
  alignItems: justifyItems.replace('end', 'flex-end'),
  justifyContent: alignContent === 'normal' ? alignItems : alignContent,
})

/**
 * Replaces the gaps of all flex containers among the elements. Reads all styles before changing any: otherwise the
 * browser would recalculate the layout of the whole page for each element.
 */
function replaceGaps(containers: Iterable<StyledElement>) {
  const itemsWithMargins = new Set<StyledElement>()
  const grids: [StyledElement, Partial<CSSStyleDeclaration>][] = []
  for (const container of containers) {
    const style = getComputedStyle(container)
    const isGrid = style.display.endsWith('grid') && container instanceof HTMLButtonElement
    if (isGrid) grids.push([container, asFlexBox(style)])
    if (isGrid || style.display.endsWith('flex'))
      for (const part of planMargins(container, isGrid || style.flexDirection.startsWith('column'), style))
        itemsWithMargins.add(part)
  }
  for (const [button, style] of grids) Object.assign(button.style, style)
  itemsWithMargins.forEach(setMargins)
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
