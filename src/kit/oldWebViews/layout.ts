import './layout.css'

type Part = HTMLElement | SVGElement
const SIDES = ['marginTop', 'marginRight', 'marginBottom', 'marginLeft'] as const
type Margins = Partial<Record<(typeof SIDES)[number], number>>

/**
 * The parts that make up the margins of an element: its own, the gaps to its neighbours, and the negative ones of a
 * wrapping container.
 */
const rooms = new WeakMap<Part, { own: Margins; gaps: Margins; back: Margins }>()
function roomOf(part: Part) {
  let room = rooms.get(part)
  if (!room) {
    const style = getComputedStyle(part)
    room = { own: Object.fromEntries(SIDES.map((side) => [side, parseFloat(style[side])])), gaps: {}, back: {} }
    rooms.set(part, room)
  }
  return room
}

/** Margins wider than this are left alone: browsers return `auto` margins in pixels or as text. */
const WIDEST = 32
function setMargins(part: Part) {
  const { own, gaps, back } = roomOf(part)
  for (const side of SIDES) {
    const added = (gaps[side] ?? 0) - (back[side] ?? 0)
    part.style[side] = added && own[side]! <= WIDEST ? `${own[side]! + added}px` : ''
  }
}

const isInFlow = (node: Node) => node instanceof Element && !/absolute|fixed/.test(getComputedStyle(node).position)

/** Replaces the gaps of a flex container with margins. Text nodes can't have margins, so their neighbours get them. */
function planGaps(box: Part, isColumn: boolean, { columnGap, rowGap, flexWrap }: CSSStyleDeclaration): Part[] {
  const wraps = flexWrap === 'wrap'
  const gap = parseFloat(isColumn ? rowGap : columnGap) || 0
  const lineGap = (wraps && parseFloat(rowGap)) || 0
  if (!gap && !lineGap) return []
  const [before, after] = isColumn ? (['marginTop', 'marginBottom'] as const) : (['marginLeft', 'marginRight'] as const)
  const nodes = [...box.childNodes].filter((it) => (it instanceof Text ? it.data.trim() : isInFlow(it)))
  nodes.forEach((node, at) => {
    if (node instanceof Text) return
    const gaps: Margins = { [after]: wraps || nodes[at + 1] ? gap : 0 }
    if (nodes[at - 1] instanceof Text) gaps[before] = gap
    if (lineGap) gaps.marginBottom = lineGap
    roomOf(node as Part).gaps = gaps
  })
  const parts = nodes.filter((it) => !(it instanceof Text)) as Part[]
  if (!wraps) return parts
  // The last element of each line and the elements of the last line have a margin too many, which the container
  // compensates.
  roomOf(box).back = { marginRight: gap, marginBottom: lineGap }
  return [...parts, box]
}

/** Before Chrome 83 a button can be a flex container, but not a grid. */
const asFlexBox = ({ display, alignItems, alignContent, justifyItems }: CSSStyleDeclaration) => ({
  display: display.replace('grid', 'flex'),
  flexDirection: 'column',
  alignItems: justifyItems.replace('end', 'flex-end'),
  justifyContent: alignContent === 'normal' ? alignItems : alignContent,
})

/**
 * Reads all styles before it changes any: otherwise the browser would recalculate the layout of the whole page for each
 * element.
 */
function makeRoom(boxes: Iterable<Part>) {
  const parts = new Set<Part>()
  const grids: [Part, Partial<CSSStyleDeclaration>][] = []
  for (const box of boxes) {
    const style = getComputedStyle(box)
    const isGrid = style.display.endsWith('grid') && box instanceof HTMLButtonElement
    if (isGrid) grids.push([box, asFlexBox(style)])
    if (isGrid || style.display.endsWith('flex'))
      for (const part of planGaps(box, isGrid || style.flexDirection.startsWith('column'), style)) parts.add(part)
  }
  for (const [box, style] of grids) Object.assign(box.style, style)
  parts.forEach(setMargins)
}

function knowsGaps() {
  const box = document.createElement('div')
  box.style.cssText = 'position: absolute; display: flex; flex-direction: column; row-gap: 1px'
  box.append(document.createElement('i'), document.createElement('i'))
  document.body.append(box)
  const height = box.scrollHeight
  box.remove()
  return height > 0
}

/** Emulates `gap` in flex containers for browsers that don't support it, where adjacent elements would touch. */
export function keepLayout() {
  if (knowsGaps()) return
  makeRoom(document.body.querySelectorAll<Part>('*'))
  new MutationObserver((changes) => {
    const boxes = new Set<Part>()
    for (const { target, addedNodes } of changes) {
      boxes.add(target as Part)
      for (const node of addedNodes)
        if (node instanceof Element) for (const box of [node, ...node.querySelectorAll('*')]) boxes.add(box as Part)
    }
    makeRoom(boxes)
  }).observe(document.body, { childList: true, subtree: true })
}
