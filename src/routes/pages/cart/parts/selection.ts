/**
 * Rules for selecting cart items (`CartLine`). Items to buy must come from one seller and share a delivery method. The
 * rules for items to remove are less strict.
 */
import { unavailableMessages } from '@/shop/cart/unavailableMessages'
import { deliveryModes } from '@/shop/productTexts'
import type { CartLine } from '@/types/cart'

/** Cart items of one seller. */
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

const sellerIdOf = ({ supplierId }: CartLine) => String(supplierId ?? '')
const activityTypeOf = ({ activityType }: CartLine) => activityType || 0

/** Groups the items by seller, in the order of the response. */
export function groupLines(lines: CartLine[]): CartGroup[] {
  const groups = new Map<string, CartGroup>()
  for (const line of lines) {
    const group = groups.get(sellerIdOf(line))
    if (group) group.lines.push(line)
    else groups.set(sellerIdOf(line), { name: line.supplierName || line.shopName || line.merchantName, lines: [line] })
  }
  return [...groups.values()]
}

/** Returns the delivery methods that all items have in common. */
function getTheSame(lines: CartLine[]): number[] {
  const [first = [], ...others] = lines.map((it) => deliveryModes(it.deliverWay))
  return first.filter((way) => others.every((ways) => ways.includes(way)))
}

/**
 * Selects items to buy, in addition to the previous selection if that is from the same seller. If one of the items is
 * unsuitable, none of them is selected.
 */
export function selectToBuy({ target, lines }: Tap, previousLines: CartLine[], groups: CartGroup[]): SelectionResult {
  let previous = previousLines
  const added: CartLine[] = []
  for (const line of lines) {
    const refusal =
      unavailableMessages(line)?.selectMessage ??
      (target === 'all' && groups.length > 1 ? '门店与门店之间不能一起下单' : undefined)
    if (refusal) return { lines: previous, refusal }
    // The selection of another seller's items stays cleared, even if the tap is rejected below.
    if (previous.some((it) => sellerIdOf(it) !== sellerIdOf(line))) previous = []
    if (previous.includes(line)) continue

    const others = [...previous, ...added]
    // The items must have the same activity type. In a cart with several sellers, this isn't checked for the items that
    // were selected before.
    const reference = (groups.length > 1 ? undefined : previous[0]) ?? lines[0]!
    const hasSharedMethod = others.length === 0 || getTheSame([...others, line]).length > 0
    if (!hasSharedMethod || activityTypeOf(line) !== activityTypeOf(reference))
      return { lines: previous, refusal: '暂不支持一起下单' }
    added.push(line)
  }
  return { lines: [...previous, ...added] }
}

/**
 * Selects items to remove. Items of another seller replace the previous selection, except after a tap on "全选" or on a
 * group that contains only invalid items.
 */
export function selectToRemove({ target, lines }: Tap, previousLines: CartLine[]): SelectionResult {
  const selectedSellerIds = new Set(previousLines.map(sellerIdOf))
  const replacesSelection = lines.some(
    (it) => !selectedSellerIds.has(sellerIdOf(it)) && !(target === 'group' && it.isInvalid),
  )
  const previous = target !== 'all' && replacesSelection ? [] : previousLines
  return { lines: [...new Set([...previous, ...lines])] }
}
