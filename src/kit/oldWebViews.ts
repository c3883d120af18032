/**
 * Adds a built-in function that older browsers lack. The build transpiles syntax only, so any function newer than
 * ES2020 must be added below before the app uses it.
 */
function add(owner: object, name: string, value: (this: never, ...words: never[]) => unknown) {
  if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
}

function at<Item>(this: ArrayLike<Item>, index: number) {
  const whole = Math.trunc(index) || 0
  return this[whole < 0 ? this.length + whole : whole]
}

add(Array.prototype, 'at', at)
add(String.prototype, 'at', at)
add(String.prototype, 'replaceAll', function (this: string, part: string, text: string) {
  return this.split(part).join(text)
})
add(Object, 'hasOwn', (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name))

// Workarounds for layout and history are loaded only by browsers that need them. Retries after a network failure.
const bringRest = () => void import('./oldWebViews/onDemand').catch(() => setTimeout(bringRest, 2000))
if (!CSS.supports('aspect-ratio', '1')) bringRest()
