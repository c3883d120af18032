/**
 * Polyfills for older browsers, down to Chrome 79. The build transpiles only syntax, so functions newer than ES2020
 * must be added here before the app can use them.
 */
function addIfMissing(owner: object, name: string, value: (this: never, ...args: never[]) => unknown) {
  if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
}

function at<Item>(this: ArrayLike<Item>, index: number) {
  const position = Math.trunc(index) || 0
  return this[position < 0 ? this.length + position : position]
}

addIfMissing(Array.prototype, 'at', at)
addIfMissing(String.prototype, 'at', at)
addIfMissing(String.prototype, 'replaceAll', function (this: string, searchText: string, replacement: string) {
  return this.split(searchText).join(replacement)
})
addIfMissing(Object, 'hasOwn', (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name))

/** Loads the workarounds for layout and history. Retries until it succeeds. */
const loadWorkarounds = () => void import('./oldWebViews/onDemand').catch(() => setTimeout(loadWorkarounds, 2000))
const isOldBrowser = !CSS.supports('aspect-ratio', '1')
if (isOldBrowser) loadWorkarounds()
