import {
  appraisal_deliver_agree,
  appraisal_deliver_refuse,
  order_appraisal_deliver,
  order_appraisal_page,
  order_cancel,
  order_delete,
  order_detail,
  order_detail_v2,
  order_list,
  order_parcels,
  order_receiving,
  order_reminder,
  parcel_detail,
  parcel_receiving,
} from '../../src/types/endpoints'
import { OrderState, ShipmentState } from '../../src/types/order'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import { orderRow, parcelRow } from './orderRows'
import type { ShopOrder } from './orders'
import { checkState } from './orderState'
import type { Parcel } from './parcels'
import { isHeldBack } from './refunds'
import { cancelOrder } from './orderSteps'
import { acceptAppraisal, receive, receiveParcel, refuseAppraisal } from './parcelSteps'
import { shipmentRow } from './shipmentRows'
import { orderFor, visibleOrder, soldOrders } from './sides'
import { appraisalTrackOf, courierOf, returnTrackOf, trackOf } from './tracking'
import { remaining } from './whatIsLeft'

/** `type` sent when a seller deletes a cancelled order from their own list. */
const SELLERS_SIDE = 2
const HOT_LINE = '400-000-0000'

const ownOrder = (asked: Asked, field = 'id') => asked.world.orders.own(asked.signedIn().id, asked.number(field))

/** Returns the user's orders, filtered by state, type and search text (order number or product title). */
function wantedOrders(asked: Asked): Row<ShopOrder>[] {
  const [state, type, words] = [
    asked.number('state'),
    asked.number('orderType'),
    asked.text('search').trim().toLowerCase(),
  ]
  return asked.world.orders
    .of(asked.signedIn().id)
    .filter((it) => (!state || it.state === state) && (!type || it.orderType === type))
    .filter(
      ({ id, lines }) =>
        String(id).includes(words) || lines.some(({ goods }) => goods.title.toLowerCase().includes(words)),
    )
}

function ownParcel(asked: Asked) {
  const { order, parcel } = asked.world.orders.parcel(asked.number('id'))
  return { order: asked.world.orders.own(asked.signedIn().id, order.id), parcel }
}

const RETURNED = 1

/** Parcels can be tracked by the buyer, the seller and the staff of the store. */
function tracked(asked: Asked) {
  if (asked.number('type') === RETURNED) return trackedReturn(asked)
  const { order, parcel } = visibleParcel(asked)
  return { orderId: order.id, ...courierOf(order, parcel), mobile: HOT_LINE, messages: trackOf(order, parcel) }
}
function visibleParcel(asked: Asked) {
  const { order, parcel } = asked.world.orders.parcel(asked.number('id'))
  const visible = orderFor(asked, order.id)
  if (!visible.parcels.includes(parcel)) throw new Refusal('该包裹不存在')
  return { order: visible, parcel }
}

/** Tracks a parcel on its way to the appraisal centre, and after that on its way to the buyer. */
function trackedAppraisal(asked: Asked) {
  const { order, parcel } = visibleParcel(asked)
  const { express, expressNo } = parcel.appraisalTrip ?? {}
  if (parcel.shippedAt || !parcel.appraisalTrip) return tracked(asked)
  return { orderId: order.id, express, expressNo, mobile: HOT_LINE, messages: appraisalTrackOf(parcel) }
}

/** Tracks returned goods. The parcel has the id of its after-sales request. */
function trackedReturn(asked: Asked) {
  const { order, refund } = asked.world.orders.refund(asked.number('id'))
  if (!orderFor(asked, order.id).refunds.some(({ id }) => id === refund.id)) throw new Refusal('该包裹不存在')
  return { orderId: order.id, ...refund.courier, mobile: HOT_LINE, messages: returnTrackOf(refund) }
}

/** Whether the parcel is still meant for the buyer. Refusing the appraisal result leads to a refund instead. */
const isGoing = (order: ShopOrder, { id }: Parcel) =>
  !isHeldBack(order.refunds, id) && remaining(order).some((it) => it.id === id)

/** Returns the id of a parcel whose appraisal result the buyer hasn't accepted or refused yet. */
function appraised(asked: Asked): number {
  const { order, parcel } = ownParcel(asked)
  if (parcel.appraisal !== 'reported' || !isGoing(order, parcel)) throw new Refusal('该鉴定结果已处理')
  return parcel.id
}

export function orderRoutes({ get, post }: Endpoints) {
  const done = (act: (asked: Asked) => void) => (asked: Asked) => {
    act(asked)
    return null
  }
  get(order_list, (asked) => asked.page(wantedOrders(asked)).map((order) => orderRow(asked, order)))
  for (const path of [order_detail, order_detail_v2]) get(path, (asked) => orderRow(asked, visibleOrder(asked)))
  post(
    order_cancel,
    done((asked) => cancelOrder(asked.world, ownOrder(asked).id)),
  )
  post(
    order_receiving,
    done((asked) => receive(asked.world, ownOrder(asked).id)),
  )
  post(
    order_reminder,
    done((asked) => {
      const order = ownOrder(asked, 'orderId')
      checkState(order, '提醒发货', OrderState.toShip)
      asked.world.orders.change(order.id, { isReminded: true })
    }),
  )
  post(
    order_delete,
    done((asked) => {
      const order = visibleOrder(asked)
      const { id, userId, hiddenFrom = [] } = order
      checkState(order, '删除', OrderState.cancelled)
      const user = asked.signedIn()
      const isBuyers = asked.number('type') !== SELLERS_SIDE
      if (isBuyers === (userId !== user.id)) throw new Refusal('该订单不存在')
      asked.world.orders.change(id, isBuyers ? { isHidden: true } : { hiddenFrom: [...hiddenFrom, user.id] })
    }),
  )

  post(order_parcels, (asked) => {
    const order = visibleOrder(asked)
    return remaining(order).map((parcel) => shipmentRow(asked, order, parcel))
  })
  get(parcel_detail, tracked)
  get(order_appraisal_deliver, trackedAppraisal)
  post(
    parcel_receiving,
    done((asked) => receiveParcel(asked.world, ownParcel(asked).parcel.id)),
  )

  get(order_appraisal_page, (asked) => {
    const isSellers = asked.text('userId') !== ''
    const orders = isSellers ? soldOrders(asked.world, asked.signedIn()) : wantedOrders(asked)
    const inAppraisal = orders.flatMap((order) =>
      order.parcels
        .filter((it) => it.appraisal && it.state === ShipmentState.notShipped && isGoing(order, it))
        .filter(({ appraisalTrip }) => appraisalTrip || !isSellers)
        .map((parcel) => parcelRow(asked, order, parcel)),
    )
    return { list: asked.page(inAppraisal) }
  })
  post(
    appraisal_deliver_agree,
    done((asked) => acceptAppraisal(asked.world, appraised(asked))),
  )
  post(
    appraisal_deliver_refuse,
    done((asked) => refuseAppraisal(asked.world, appraised(asked))),
  )
}
