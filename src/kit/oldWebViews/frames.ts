/**
 * Skips the history entries of closed iframes. An iframe adds entries of its own, and browsers before Chrome 88 reload
 * the whole app when the user goes back over them after the iframe was removed.
 */
export function goPastFrames() {
  let frame: HTMLIFrameElement | undefined
  /** Length of the history before the iframe added its entries. Counting `load` events would miss some of them. */
  let before = 0

  function meet({ target }: Event) {
    if (!(target instanceof HTMLIFrameElement) || target === frame) return
    frame = target
    before = history.length
  }
  document.addEventListener('load', meet, true)
  // The browser's back button has left the iframe, so its entries are ahead of the current one.
  addEventListener('popstate', () => setTimeout(() => frame?.isConnected || (frame = undefined)))

  const go = history.go.bind(history)
  history.go = (steps = 0) => {
    if (!frame || frame.isConnected) return go(steps)
    // If the user has gone back inside the iframe, this step leads too far, and kit/addressBar goes forward again.
    go(steps + before - history.length)
    frame = undefined
  }
}
