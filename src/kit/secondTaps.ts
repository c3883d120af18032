/**
 * Ignores accidental second taps. Users tap twice, or again when the connection is slow, and the second tap would hit
 * whatever has appeared at that position meanwhile.
 */
import { watch } from 'vue'
import { hasLayer, layerCount } from './layers'
import { activePage, type Page } from './pages'

const PAUSE_MS = 500
/** Maximum distance in pixels between two taps that count as taps on the same element. */
const MAX_DISTANCE_PX = 44

/** Returns the tapped button rather than the icon inside it, as the tap may replace the icon. */
const tappedElementOf = ({ target }: Event) =>
  target instanceof Element ? (target.closest('a, button, label') ?? target) : undefined
/** Recognizes the back button by its label, which pages with a navigation bar of their own use as well. */
const isOnBackButton = ({ target }: Event) =>
  target instanceof Element && target.closest('[aria-label="返回"]') !== null
const areClose = (one: MouseEvent, other: MouseEvent) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) < MAX_DISTANCE_PX
/** Fields whose content would be lost if the page closed. Search boxes and the progress bars of videos don't count. */
const INPUT_SELECTOR = 'input:not([type=search]):not([type=range]), textarea, [role=textbox]'
/** `isForm` covers the forms that are filled in through sheets only and contain no field themselves. */
const isForm = (page?: Page) => Boolean(page?.isForm ?? page?.scrollContainer?.querySelector(INPUT_SELECTOR))

/**
 * For half a second after a page or overlay has opened or closed, ignores taps at the position of the previous tap.
 * When a tap has removed a row, also ignores a tap on the row that has moved up to its position. Taps elsewhere work
 * immediately, and so do repeated taps on "返回", unless the next one could discard input: when the previous tap has led
 * back to a form or its first step, or cancelled its upload.
 */
export function ignoreSecondTaps() {
  const { classList } = document.body
  let previous: { tap: MouseEvent; element?: Element; page?: Page } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function onContentChange() {
    // The style sheet uses the class to disable iframes: taps inside them don't reach this listener.
    classList.add('arriving')
    clearTimeout(timer)
    // The time starts with the first frame that shows the new content, which takes a while on slow phones.
    requestAnimationFrame(() => {
      clearTimeout(timer)
      timer = setTimeout(() => classList.remove('arriving'), PAUSE_MS)
    })
  }
  function checkTap(tap: MouseEvent) {
    // Clicks triggered by the keyboard or by scripts have no position.
    if (tap.detail === 0) return
    const couldDiscardInput = (previous?.page === activePage.value || isForm(activePage.value)) && !hasLayer()
    const isRepeatedBack = previous && isOnBackButton(previous.tap) && isOnBackButton(tap) && !couldDiscardInput
    if (previous && areClose(previous.tap, tap) && !isRepeatedBack) {
      const isElementRemoved =
        previous.element?.isConnected === false && tap.timeStamp - previous.tap.timeStamp < PAUSE_MS
      if (isElementRemoved || classList.contains('arriving')) return cancelTap(tap)
    }
    previous = { tap, element: tappedElementOf(tap), page: activePage.value }
  }
  function cancelTap(tap: MouseEvent) {
    tap.preventDefault()
    tap.stopImmediatePropagation()
  }

  // `exposed` changes when the code of a page has loaded and its content replaces the placeholder.
  watch([activePage, () => activePage.value?.exposed, layerCount], onContentChange, { flush: 'sync' })
  addEventListener('click', checkTap, true)
}
