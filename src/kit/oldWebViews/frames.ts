/**
 * A web page inside the app leaves entries of its own in the browser's history. Once it is closed, web views before Chrome 88
 * load the whole app anew instead of going back over them. So the way back leads past them in one step.
 */
export function goPastFrames() {
  let frame: HTMLIFrameElement | undefined
  let entries = 0
  let before = 0

  function count({ target }: Event) {
    if (!(target instanceof HTMLIFrameElement)) return
    // Without a new entry the user has gone back inside.
    const step = history.length > before ? 1 : -1
    entries = frame === target ? Math.max(0, entries + step) : 0
    before = history.length
    frame = target
  }
  document.addEventListener('load', count, true)

  const go = history.go.bind(history)
  history.go = (steps = 0) => {
    if (frame?.isConnected) return go(steps)
    go(steps - entries)
    entries = 0
  }
}
