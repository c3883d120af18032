/**
 * A web page inside the app leaves entries of its own in the browser's history. Once it is closed, web views before Chrome 88
 * load the whole app anew instead of going back over them. So the way back leads past them in one step.
 */
export function goPastFrames() {
  let frame: HTMLIFrameElement | undefined
  /** How many entries there were before the web page added its own: not each of them comes with a `load`. */
  let before = 0

  function meet({ target }: Event) {
    if (!(target instanceof HTMLIFrameElement) || target === frame) return
    frame = target
    before = history.length
  }
  document.addEventListener('load', meet, true)
  // The browser's own back key has led out of the web page: its entries lie ahead.
  addEventListener('popstate', () => setTimeout(() => frame?.isConnected || (frame = undefined)))

  const go = history.go.bind(history)
  history.go = (steps = 0) => {
    if (!frame || frame.isConnected) return go(steps)
    // Who has gone back inside comes too far, and the address bar leads up again (kit/addressBar).
    go(steps + before - history.length)
    frame = undefined
  }
}
