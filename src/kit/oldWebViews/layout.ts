import './layout.css'

type Part = HTMLElement | SVGElement
type Change = [Part, Partial<CSSStyleDeclaration>]

/** The margins that parts of flex boxes have by themselves. */
const margins = new WeakMap<Part, Record<string, string>>()
function ownMargins(part: Part): Record<string, string> {
  if (!margins.has(part)) {
    const { marginTop, marginRight, marginBottom, marginLeft } = getComputedStyle(part)
    margins.set(part, { marginTop, marginRight, marginBottom, marginLeft })
  }
  return margins.get(part)!
}

/** A margin that is larger than the gap stays: it may be `auto`, which the browser tells in pixels. */
const withGap = (own = '', gap: string) => (parseFloat(own) > parseFloat(gap) ? '' : `calc(${own} + ${gap})`)

/** Margins take the place of the gaps in a flex box. Words can't have one, so their neighbours do. */
function changesIn(box: Part): Change[] {
  const { display, flexDirection, flexWrap, columnGap, rowGap, alignItems, justifyItems } = getComputedStyle(box)
  const isGrid = display === 'grid' && box instanceof HTMLButtonElement
  if (!isGrid && !display.endsWith('flex')) return []
  const isColumn = isGrid || flexDirection.startsWith('column')
  const gap = isColumn ? rowGap : columnGap
  const [before, after] = isColumn ? ['marginTop', 'marginBottom'] : ['marginLeft', 'marginRight']

  const changes: Change[] = []
  // Before Chrome 83 a button can be a flex box, but no grid.
  if (isGrid) {
    const alignment = { alignItems: justifyItems.replace('normal', 'stretch'), justifyContent: alignItems }
    changes.push([box, { display: 'flex', flexDirection: 'column', ...alignment }])
  }
  if (!parseFloat(gap)) return changes
  const parts = [...box.childNodes].filter((it) => it instanceof Element || (it instanceof Text && it.data.trim()))
  parts.forEach((part, at) => {
    if (part instanceof Text) return
    const own = ownMargins(part as Part)
    const change = { [after]: parts[at + 1] ? withGap(own[after], gap) : '' }
    if (parts[at - 1] instanceof Text) change[before] = withGap(own[before], gap)
    if (flexWrap === 'wrap' && parseFloat(rowGap)) change.marginBottom = withGap(own.marginBottom, rowGap)
    changes.push([part as Part, change])
  })
  return changes
}

/** Everything is read before anything is written: in between, the browser would lay out the whole page each time. */
function makeRoom(boxes: Iterable<Part>) {
  for (const [part, change] of [...boxes].flatMap(changesIn)) Object.assign(part.style, change)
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

/** Old web views leave no room between the parts of flex boxes, and none for pictures that are still to come. */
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
