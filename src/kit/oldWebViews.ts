/**
 * Adds a built-in function if the browser doesn't have it. The build transpiles syntax only, so any function newer than
 * ES2020 must be added below before the app uses it.
 */
function addIfMissing(owner: object, name: string, value: (this: never, ...words: never[]) => unknown) {
  if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
}

function at<Item>(this: ArrayLike<Item>, index: number) {
  const position = Math.trunc(index) || 0
  return this[position < 0 ? this.length + position : position]
}

addIfMissing(Array.prototype, 'at', at)
addIfMissing(String.prototype, 'at', at)
addIfMissing(String.prototype, 'replaceAll', function (this: string, part: string, text: string) {
  return this.split(part).join(text)
})
addIfMissing(Object, 'hasOwn', (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name))

// Only older browsers load the workarounds for layout and history. Repeated until it succeeds.
const loadWorkarounds = () => void import('./oldWebViews/onDemand').catch(() => setTimeout(loadWorkarounds, 2000))
if (!CSS.supports('aspect-ratio', '1')) loadWorkarounds()
