import type { OrderRefund } from '../../src/types/refund'
import { yuan } from '../shop/prices'
import { specsText } from '../shop/productRows'
import type { Row } from '../table'
import { timeText } from '../time'
import { lineOf, type ShopOrder } from './orders'
import { type Refund, refundState } from './refunds'
import { orderStateNames } from './samples/orderStates'

export function refundRow(order: Row<ShopOrder>, refund: Refund): OrderRefund {
  const state = refundState(refund)
  return {
    id: refund.id,
    orderId: order.id,
    refundType: refund.type,
    refundState: state,
    stateName: orderStateNames[state] ?? '',
    refundMoney: yuan(refund.money),
    createDate: timeText(refund.steps[0]!.time),
    listRefundProduct: refund.pieces.map((pieces) => {
      const { goods, values, price } = lineOf(order, pieces)
      return {
        productId: goods.id,
        productName: goods.title,
        pic: goods.pic,
        history: JSON.stringify({ pic: goods.pic }),
        specs: specsText(values),
        payMoney: yuan(price),
        refundStock: pieces.quantity,
      }
    }),
  }
}
