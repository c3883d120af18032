/**
 * Ignores accidental second taps. Users tap twice, or again when the connection is slow, and the second tap would hit
 * whatever has appeared at that position meanwhile.
 */
import { watch } from 'vue'
import { hasLayer, layerCount } from './layers'
import { activePage, type Page } from './pages'

/** Time after a change of the screen in which second taps are ignored. */
const IGNORE_MS = 500
/** Set on `<body>` during that time. */
const IGNORING_CLASS = 'ignoring-second-taps'
/** Maximum distance between two taps at the same position. */
const MAX_DISTANCE_PX = 44

interface Tap {
  event: MouseEvent
  /** The tapped button or link rather than the icon inside it, because the tap may replace the icon. */
  element?: Element
  /** Page that was active before the tap. */
  page?: Page
}
const toTap = (event: MouseEvent): Tap => ({
  event,
  element: event.target instanceof Element ? (event.target.closest('a, button, label') ?? event.target) : undefined,
  page: activePage.value,
})
/** Recognises the back button by its label, as some pages draw their own navigation bar. */
const isOnBackButton = ({ target }: Event) =>
  target instanceof Element && target.closest('[aria-label="返回"]') !== null
const areNearby = (one: MouseEvent, other: MouseEvent) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) < MAX_DISTANCE_PX

/** Fields whose content would be lost if the page closed. Search boxes and the progress bars of videos don't count. */
const INPUT_SELECTOR = 'input:not([type=search]):not([type=range]), textarea, [role=textbox]'
/** `isForm` is also set for forms without input fields, which are filled in through sheets only. */
const hasUserInput = (page?: Page) => Boolean(page?.isForm ?? page?.scrollContainer?.querySelector(INPUT_SELECTOR))

/**
 * For half a second after a page or layer (kit/layers) has opened or closed, ignores taps at the position of the
 * previous tap. Does the same after a tap has removed an element, e.g. a row, and the next one has moved to its
 * position.
 *
 * Repeated taps on "返回" are not ignored, unless the next one would close a form and discard the user's input.
 */
export function ignoreSecondTaps() {
  const { classList } = document.body
  let previousTap: Tap | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function onContentChange() {
    // The class also disables iframes (App.vue), because taps inside them don't reach this listener.
    classList.add(IGNORING_CLASS)
    clearTimeout(timer)
    // The time starts with the first frame that shows the new content, which takes a while on slow phones.
    requestAnimationFrame(() => {
      clearTimeout(timer)
      timer = setTimeout(() => classList.remove(IGNORING_CLASS), IGNORE_MS)
    })
  }

  /** Whether the tap repeats a tap on the back button and can't discard input. */
  function isHarmlessBackTap(event: MouseEvent, { event: previousEvent, page: previousPage }: Tap): boolean {
    if (!isOnBackButton(previousEvent) || !isOnBackButton(event)) return false
    // If the page is the same, the previous tap has led back to the first step of its form, or cancelled an upload.
    const couldDiscardInput = previousPage === activePage.value || hasUserInput(activePage.value)
    // With a layer open, the tap closes the layer instead of the page.
    return hasLayer() || !couldDiscardInput
  }
  function isSecondTap(event: MouseEvent): boolean {
    if (!previousTap || !areNearby(previousTap.event, event) || isHarmlessBackTap(event, previousTap)) return false
    const hasRemovedElement =
      previousTap.element?.isConnected === false && event.timeStamp - previousTap.event.timeStamp < IGNORE_MS
    return hasRemovedElement || classList.contains(IGNORING_CLASS)
  }
  function checkTap(event: MouseEvent) {
    // Clicks triggered by the keyboard or by scripts have no position.
    if (event.detail === 0) return
    if (isSecondTap(event)) {
      event.preventDefault()
      event.stopImmediatePropagation()
    } else previousTap = toTap(event)
  }

  // `exposed` changes when the code of a page has loaded and its content replaces the placeholder.
  watch([activePage, () => activePage.value?.exposed, layerCount], onContentChange, { flush: 'sync' })
  addEventListener('click', checkTap, true)
}
