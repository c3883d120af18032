import type { Shipment } from '@/types/order'

const sum = (quantities: number[]) => quantities.reduce((total, it) => total + it, 0)
/** Returns how many pieces of each product a parcel contains. */
export const quantitiesOf = ({ extendDTOList = [] }: Pick<Shipment, 'extendDTOList'>) =>
  extendDTOList.map(({ deliverQuantity }) => deliverQuantity)

/**
 * Returns why a parcel can't be split, or undefined if it can. `quantities` contains how many pieces of each product go
 * into the new parcel.
 */
export function splitProblem(parcel: Pick<Shipment, 'extendDTOList'>, quantities: number[]): string | undefined {
  const lineQuantities = quantitiesOf(parcel)
  if (sum(quantities) === 0) return '请输入要拆分的数量'
  if (quantities.some((quantity, index) => quantity > lineQuantities[index]!)) return '拆出数量不能超过可拆单数'
  return sum(quantities) === sum(lineQuantities) ? '拆单数量与当前发货表数量一致' : undefined
}
