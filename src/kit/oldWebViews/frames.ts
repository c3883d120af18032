/**
 * Skips the history entries of closed iframes. An iframe adds entries of its own, and browsers before Chrome 88 reload
 * the whole app when the user goes back over them after the iframe was removed.
 */
export function skipClosedIframes() {
  let frame: HTMLIFrameElement | undefined
  /** Length of the history before the iframe added its entries. Not every entry triggers a `load` event to count. */
  let lengthBeforeFrame = 0

  function onFrameLoad({ target }: Event) {
    if (!(target instanceof HTMLIFrameElement) || target === frame) return
    frame = target
    lengthBeforeFrame = history.length
  }
  document.addEventListener('load', onFrameLoad, true)
  // The browser's back button has left the iframe, so its entries are ahead of the current one.
  addEventListener('popstate', () => setTimeout(() => frame?.isConnected || (frame = undefined)))

  const go = history.go.bind(history)
  history.go = (steps = 0) => {
    if (!frame || frame.isConnected) return go(steps)
    // If the user has gone back inside the iframe, this step leads too far, and kit/addressBar goes forward again.
    go(steps + lengthBeforeFrame - history.length)
    frame = undefined
  }
}
