/**
 * Divides the points cart into possible orders: an order contains goods of one store with the same kind of delivery.
 */
import type { Id } from '@/types/account'
import type { CartLine } from '@/types/cart'
import { Timeliness } from '@/types/shop'

interface PointsCartGroup {
  merchantId?: Id
  merchantName?: string
  /** Whether the store delivers the goods immediately. */
  isTimely: boolean
  lines: CartLine[]
}

export const isTimely = ({ isTimely: kind }: Pick<CartLine, 'isTimely'>) => Number(kind) === Timeliness.atOnce
const hasRegularDelivery = ({ isTimely: kind }: CartLine) =>
  [Timeliness.other, Timeliness.bySupplier].some((it) => it === Number(kind))

function groupByStore(lines: CartLine[], areTimely: boolean): PointsCartGroup[] {
  const groups = new Map<string, PointsCartGroup>()
  for (const line of lines) {
    const { merchantId, merchantName } = line
    const group = groups.get(String(merchantId))
    if (group) group.lines.push(line)
    else groups.set(String(merchantId), { merchantId, merchantName, isTimely: areTimely, lines: [line] })
  }
  return [...groups.values()]
}

/** Goods for immediate delivery come last. Lines with an unknown kind of delivery are left out. */
export const groupLines = (lines: CartLine[]): PointsCartGroup[] => [
  ...groupByStore(lines.filter(hasRegularDelivery), false),
  ...groupByStore(lines.filter(isTimely), true),
]

/** Returns why the lines can't be ordered together; undefined if they can. */
export function separateOrdersReason(lines: CartLine[]): string | undefined {
  const groups = groupLines(lines)
  if (new Set(groups.map((it) => it.isTimely)).size > 1) return '及时达商品和非及时达商品不能一起下单'
  return groups.length > 1 ? '门店与门店之间不能一起下单' : undefined
}
