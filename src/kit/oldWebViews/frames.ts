/**
 * Makes `history.go` skip the entries that a removed iframe has added to the browser history: browsers before Chrome 88
 * reload the whole app when they go back over these.
 */
export function skipIframeHistoryEntries() {
  /** The iframe loaded last, also after its removal. */
  let iframe: HTMLIFrameElement | undefined
  /** Length of the history before the iframe added entries. */
  let lengthBeforeIframe = 0

  function onLoad({ target }: Event) {
    if (!(target instanceof HTMLIFrameElement) || target === iframe) return
    iframe = target
    lengthBeforeIframe = history.length
  }
  document.addEventListener('load', onLoad, true)
  function onPopState() {
    // The browser has already gone back over the entries of a removed iframe.
    if (!iframe?.isConnected) iframe = undefined
  }
  addEventListener('popstate', () => setTimeout(onPopState))

  const go = history.go.bind(history)
  history.go = (steps = 0) => {
    if (!iframe || iframe.isConnected) return go(steps)
    const addedEntryCount = history.length - lengthBeforeIframe
    // Goes back too far if the user has already gone back inside the iframe. kit/addressBar then goes forward again.
    go(steps - addedEntryCount)
    iframe = undefined
  }
}
