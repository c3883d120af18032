import type { OrderRefund } from '../../src/types/refund'
import type { Asked } from '../answer'
import { yuan } from '../shop/prices'
import type { Row } from '../table'
import { timeText } from '../time'
import type { Refund } from './orders'
import { orderStateNames } from './samples/orderStates'
import { specsText } from './shipmentRows'

export function refundRow(
  { world }: Asked,
  { id, orderId, refundType, refundState, createDate }: Row<Refund>,
): OrderRefund {
  const { lines, amounts } = world.orders.get(orderId)
  return {
    id,
    orderId,
    refundType,
    refundState,
    stateName: orderStateNames[refundState] ?? '',
    refundMoney: yuan(amounts.due + amounts.wallet),
    createDate: timeText(createDate),
    listRefundProduct: lines.map(({ goods, values, price, quantity }) => ({
      productId: goods.id,
      productName: goods.title,
      pic: goods.pic,
      history: JSON.stringify({ pic: goods.pic }),
      specs: specsText(values),
      payMoney: yuan(price),
      refundStock: quantity,
    })),
  }
}
