/**
 * Built-ins that phones of some years ago lack. The build lowers syntax only, so a newer function than these (and than
 * ES2020) needs a line here before it is used.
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

// The rest of what they lack comes on demand: other phones never load it. On a bad line it comes late.
const bringRest = () => void import('./oldWebViews/onDemand').catch(() => setTimeout(bringRest, 2000))
if (!CSS.supports('aspect-ratio', '1')) bringRest()
