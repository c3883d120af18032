import { type LogisticsDetail, ShipmentState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode, ShippingOption } from '../../src/types/shop'
import { timeText } from '../time'
import { STEP_DELAY_SECONDS } from './scheduleStep'
import type { ShopOrder } from './orders'
import type { Parcel } from './parcels'
import { timeOfState, type Refund } from './refunds'

const MINUTE_MS = 60_000
/** Seconds that a parcel takes from the seller to the appraisal centre. */
const APPRAISAL_TRANSIT_SECONDS = STEP_DELAY_SECONDS / 2

/**
 * Returns the courier and the tracking number of a shipped parcel. Couriers of the store have no tracking number. If
 * the server shipped the parcel automatically, both are made up.
 */
export function courierOf({ mode, lines }: ShopOrder, { id, supplierId, shippedAt, carrier }: Parcel) {
  if (!shippedAt || mode === DeliveryMode.pickup) return {}
  if (mode === DeliveryMode.sameCity || carrier?.rider) return { express: '门店配送' }
  if (carrier?.express) return { express: carrier.express, expressNo: carrier.expressNo }
  const isExpress = lines.some(
    ({ goods }) => goods.supplierId === supplierId && goods.terms.expressCompany !== ShippingOption.ordinary,
  )
  return isExpress ? { express: '顺丰速运', expressNo: `SF${id}00` } : { express: '中通快递', expressNo: `78${id}` }
}

/** Texts of all tracking updates that a parcel gets until it is delivered, oldest first. */
function trackingSteps({ mode, address }: ShopOrder, { carrier }: Parcel): string[] {
  if (mode === DeliveryMode.sameCity || carrier?.rider)
    return ['门店已备货', '骑手已取货', '骑手正在配送，请保持电话畅通']
  const city = address.match(/^.*?市/)?.[0] ?? address.slice(0, 6)
  return [
    '卖家已发货，等待快递员揽收',
    '快递员已揽收',
    '包裹已离开始发转运中心',
    `包裹已到达【${city}】转运中心`,
    '快递员正在派送，请保持电话畅通',
  ]
}

/** Tracking updates of a parcel so far, newest first. */
export function trackingUpdates(order: ShopOrder, parcel: Parcel): NonNullable<LogisticsDetail['messages']> {
  const { shippedAt, trackingIntervalMinutes = 0, state } = parcel
  if (!shippedAt || order.mode === DeliveryMode.pickup) return []
  const steps = trackingSteps(order, parcel).map((context, index) => ({
    context,
    at: shippedAt.getTime() + index * trackingIntervalMinutes * MINUTE_MS,
  }))
  const pastSteps = steps.filter(({ at }) => at <= Date.now())
  const delivery =
    state > ShipmentState.onItsWay
      ? [{ context: '包裹已签收，感谢使用', at: pastSteps.at(-1)!.at + trackingIntervalMinutes * MINUTE_MS }]
      : []
  return [...pastSteps, ...delivery].reverse().map(({ context, at }) => ({ context, ftime: timeText(new Date(at)) }))
}

/** Tracking updates of a parcel on its way from the seller to the appraisal centre, newest first. */
export function appraisalTrackingUpdates(parcel: Parcel): LogisticsDetail['messages'] {
  const { appraisalShipment, appraisalState } = parcel
  if (!appraisalShipment) return []
  const sent = { context: '卖家已寄出，正在送往鉴定中心', ftime: timeText(appraisalShipment.sentAt) }
  const arrivedAt = new Date(appraisalShipment.sentAt.getTime() + APPRAISAL_TRANSIT_SECONDS * 1000)
  const arrived = { context: '鉴定中心已签收', ftime: timeText(arrivedAt) }
  return appraisalState === 'underWay' && arrivedAt > new Date() ? [sent] : [arrived, sent]
}

/** Progress of the appraisal: 1 not shipped, 2 in transit, 3 at the appraisal centre, 4 appraised. */
export function appraisalStep({ appraisalState, appraisalShipment }: Parcel): number {
  if (appraisalState && appraisalState !== 'underWay') return 4
  if (!appraisalShipment) return 1
  return Date.now() - appraisalShipment.sentAt.getTime() < APPRAISAL_TRANSIT_SECONDS * 1000 ? 2 : 3
}

/** Tracking updates of goods on their way back to the seller, newest first. */
export function returnTrackingUpdates(refund: Refund): NonNullable<LogisticsDetail['messages']> {
  const sentAt = timeOfState(refund, RefundState.goodsOnTheirWay)
  const receivedAt = timeOfState(refund, RefundState.goodsReceived)
  const sent = sentAt && { context: '包裹已寄出，正在送往卖家', ftime: timeText(sentAt) }
  const received = receivedAt && { context: '卖家已签收', ftime: timeText(receivedAt) }
  return [received, sent].flatMap((it) => it ?? [])
}
