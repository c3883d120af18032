/**
 * Which goods of the cart may be ticked together: those of one supplier that share a way of delivery. For removal the
 * rules are looser.
 */
import { obstacle } from '@/shop/cart/obstacle'
import { deliveryWays } from '@/shop/productTexts'
import type { CartLine } from '@/types/cart'

/** The lines of one supplier. */
interface CartGroup {
  name?: string
  list: CartLine[]
}

/** One tap: on a line, on the head of a group, or on "全选". */
export interface Tap {
  on: 'line' | 'group' | 'all'
  lines: CartLine[]
}

/** What is ticked after a tap, and why it did not tick what it was meant to. */
export interface Ticked {
  lines: CartLine[]
  refusal?: string
}

const supplierOf = ({ supplierId }: CartLine) => String(supplierId ?? '')
const kindOf = ({ activityType }: CartLine) => activityType || 0

/** Groups and lines in the order of the answer. */
export function groupLines(lines: CartLine[]): CartGroup[] {
  const groups = new Map<string, CartGroup>()
  for (const line of lines) {
    const group = groups.get(supplierOf(line))
    if (group) group.list.push(line)
    else groups.set(supplierOf(line), { name: line.supplierName || line.shopName || line.merchantName, list: [line] })
  }
  return [...groups.values()]
}

/** The ways in which all of these can be delivered. */
function getTheSame(lines: CartLine[]): number[] {
  const [first = [], ...others] = lines.map((it) => deliveryWays(it.deliverWay))
  return first.filter((way) => others.every((ways) => ways.includes(way)))
}

/**
 * Ticks lines to buy them, one after the other; the first that doesn't fit refuses the whole tap. Goods of another
 * supplier take the place of what was ticked before, even when they are refused then.
 */
export function tickToBuy({ on, lines }: Tap, ticked: CartLine[], groups: CartGroup[]): Ticked {
  let kept = ticked
  const added: CartLine[] = []
  for (const line of lines) {
    const refusal =
      obstacle(line)?.toTick ?? (on === 'all' && groups.length > 1 ? '门店与门店之间不能一起下单' : undefined)
    if (refusal) return { lines: kept, refusal }
    if (kept.some((it) => supplierOf(it) !== supplierOf(line))) kept = []
    if (kept.includes(line)) continue

    const others = [...kept, ...added]
    // In a cart of several suppliers only goods that are ticked by one tap must belong to the same activity.
    const model = (groups.length > 1 ? undefined : kept[0]) ?? lines[0]!
    const fits = others.length === 0 || getTheSame([...others, line]).length > 0
    if (!fits || kindOf(line) !== kindOf(model)) return { lines: kept, refusal: '暂不支持一起下单' }
    added.push(line)
  }
  return { lines: [...kept, ...added] }
}

/** Ticks lines to remove them: everything, or goods of one supplier. */
export function tickToRemove({ on, lines }: Tap, ticked: CartLine[]): Ticked {
  const known = new Set(ticked.map(supplierOf))
  const replaces = lines.some((it) => !known.has(supplierOf(it)) && !(on === 'group' && it.isInvalid))
  const kept = on !== 'all' && replaces ? [] : ticked
  return { lines: [...new Set([...kept, ...lines])] }
}
