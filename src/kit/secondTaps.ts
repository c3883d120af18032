/** People tap twice, or once more while a line is slow. The second tap was meant for what they saw, not for what has come since. */
import { watch } from 'vue'
import { hasLayer, layerCount } from './layers'
import { front, type Page } from './pages'

const PAUSE = 500
/** How far apart, in pixels, two taps of one finger may land that were meant for the same thing. */
const FINGER = 44

/** What a tap was meant for: a button, not the icon in it, which may change with the tap. */
const pressedBy = ({ target }: Event) =>
  target instanceof Element ? (target.closest('a, button, label') ?? target) : undefined
/** Pages that draw an arrow of their own give it the same label. */
const isOnBack = ({ target }: Event) => target instanceof Element && target.closest('[aria-label="返回"]') !== null
const isSamePlace = (one: MouseEvent, other: MouseEvent) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) < FINGER
/** Search boxes, and how far a film has come, are nothing that would be missed. */
const FIELDS = 'input:not([type=search]):not([type=range]), textarea, [role=textbox]'
/** Some forms are written in their sheets only, and hold no field themselves. */
const isForm = (page?: Page) => Boolean(page?.isForm ?? page?.box?.querySelector(FIELDS))

/**
 * For half a second after a page or a sheet has come or gone, a tap at the place of the tap before does nothing, and neither
 * does one where the row lay that the tap before has taken out. Taps elsewhere count at once, and so do several on "返回"; but
 * where the first has led back to a form or its first step, or called its upload off, the second would lose what is written.
 */
export function ignoreSecondTaps() {
  const { classList } = document.body
  let before: { tap: MouseEvent; pressed?: Element; page?: Page } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function arrive() {
    // The style sheet needs it too: what is tapped on a web page inside the app doesn't come by here.
    classList.add('arriving')
    clearTimeout(timer)
    // Counted from the first picture of what has come: on a slow phone it takes its time.
    requestAnimationFrame(() => {
      clearTimeout(timer)
      timer = setTimeout(() => classList.remove('arriving'), PAUSE)
    })
  }
  function look(tap: MouseEvent) {
    // What keys or the app itself press has no place.
    if (tap.detail === 0) return
    const wouldLoseForm = (before?.page === front.value || isForm(front.value)) && !hasLayer()
    const goesOnBack = before && isOnBack(before.tap) && isOnBack(tap) && !wouldLoseForm
    if (before && isSamePlace(before.tap, tap) && !goesOnBack) {
      const isGone = before.pressed?.isConnected === false && tap.timeStamp - before.tap.timeStamp < PAUSE
      if (isGone || classList.contains('arriving')) return ignore(tap)
    }
    before = { tap, pressed: pressedBy(tap), page: front.value }
  }
  function ignore(tap: MouseEvent) {
    tap.preventDefault()
    tap.stopImmediatePropagation()
  }

  // A page comes a second time when its code has arrived.
  watch([front, () => front.value?.fields, layerCount], arrive, { flush: 'sync' })
  addEventListener('click', look, true)
}
