/** Which pieces of a parcel are to travel by themselves. */
import type { Shipment } from '@/types/order'

const sum = (quantities: number[]) => quantities.reduce((total, it) => total + it, 0)
/** How many pieces of each line are in a parcel. */
export const piecesOf = ({ extendDTOList = [] }: Pick<Shipment, 'extendDTOList'>) =>
  extendDTOList.map(({ deliverQuantity }) => deliverQuantity)

/** Why a split can't be made with these quantities, one for each line. */
export function splitFault(parcel: Pick<Shipment, 'extendDTOList'>, taken: number[]): string | undefined {
  const pieces = piecesOf(parcel)
  if (sum(taken) === 0) return '请输入要拆分的数量'
  if (taken.some((quantity, index) => quantity > pieces[index]!)) return '拆出数量不能超过可拆单数'
  return sum(taken) === sum(pieces) ? '拆单数量与当前发货表数量一致' : undefined
}
