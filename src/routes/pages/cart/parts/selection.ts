/**
 * Rules for selecting cart items (`CartLine`). Items to buy must come from one supplier and share a delivery method; for removal,
 * the rules are less strict.
 */
import { unavailableMessages } from '@/shop/cart/unavailableMessages'
import { deliveryModes } from '@/shop/productTexts'
import type { CartLine } from '@/types/cart'

/** Cart items of one supplier. */
interface CartGroup {
  name?: string
  lines: CartLine[]
}

/** A tap on the checkbox of an item, of a group, or on "全选". */
export interface Tap {
  target: 'line' | 'group' | 'all'
  lines: CartLine[]
}

/** Selected items after a tap, and the message for the user if the tap was rejected. */
export interface SelectionResult {
  lines: CartLine[]
  refusal?: string
}

const supplierIdOf = ({ supplierId }: CartLine) => String(supplierId ?? '')
const activityTypeOf = ({ activityType }: CartLine) => activityType || 0

/** Groups the items by supplier, in the order of the response. */
export function groupLines(lines: CartLine[]): CartGroup[] {
  const groups = new Map<string, CartGroup>()
  for (const line of lines) {
    const group = groups.get(supplierIdOf(line))
    if (group) group.lines.push(line)
    else
      groups.set(supplierIdOf(line), { name: line.supplierName || line.shopName || line.merchantName, lines: [line] })
  }
  return [...groups.values()]
}

/** Returns the delivery methods that all items have in common. */
function getTheSame(lines: CartLine[]): number[] {
  const [first = [], ...others] = lines.map((it) => deliveryModes(it.deliverWay))
  return first.filter((way) => others.every((ways) => ways.includes(way)))
}

/**
 * Selects items to buy, one after the other; the first unsuitable item rejects the whole tap. Items of another supplier
 * replace the previous selection, even if they are then rejected.
 */
export function selectToBuy({ target, lines }: Tap, previousLines: CartLine[], groups: CartGroup[]): SelectionResult {
  let previous = previousLines
  const added: CartLine[] = []
  for (const line of lines) {
    const refusal =
      unavailableMessages(line)?.selectMessage ??
      (target === 'all' && groups.length > 1 ? '门店与门店之间不能一起下单' : undefined)
    if (refusal) return { lines: previous, refusal }
    if (previous.some((it) => supplierIdOf(it) !== supplierIdOf(line))) previous = []
    if (previous.includes(line)) continue

    const others = [...previous, ...added]
    // If the cart has several suppliers, only the items selected by this tap must belong to the same activity.
    const reference = (groups.length > 1 ? undefined : previous[0]) ?? lines[0]!
    const hasSharedMethod = others.length === 0 || getTheSame([...others, line]).length > 0
    if (!hasSharedMethod || activityTypeOf(line) !== activityTypeOf(reference))
      return { lines: previous, refusal: '暂不支持一起下单' }
    added.push(line)
  }
  return { lines: [...previous, ...added] }
}

/**
 * Selects items to remove. Items of another supplier replace the previous selection, except with "全选" and for groups
 * of only invalid items.
 */
export function selectToRemove({ target, lines }: Tap, previousLines: CartLine[]): SelectionResult {
  const selectedSuppliers = new Set(previousLines.map(supplierIdOf))
  const replacesSelection = lines.some(
    (it) => !selectedSuppliers.has(supplierIdOf(it)) && !(target === 'group' && it.isInvalid),
  )
  const previous = target !== 'all' && replacesSelection ? [] : previousLines
  return { lines: [...new Set([...previous, ...lines])] }
}
