import { isInFulfilment } from '../../src/orders/orderPhases'
import {
  api_orderRefund_page,
  refund_cancel,
  refund_detail,
  refund_reasons,
  refund_save,
  refund_update,
  refunded_order_delete,
  return_address,
} from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import {
  AfterSalesTab,
  RefundMethod,
  type RefundDraft,
  type RefundParcel,
  RefundState,
  RefundType,
  type ReturnAddress,
} from '../../src/types/refund'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { total } from '../shop/products'
import { returnAddresses } from '../shop/suppliers'
import type { Row } from '../table'
import type { World } from '../world'
import { lineOf, type ShopOrder } from './orders'
import { canRequestRefund, stateError } from './orderState'
import { toRefundResponse } from './refundResponses'
import { hasEnded, isBlockedByRefund, isRefunded, type Refund } from './refunds'
import {
  requestRefundPerParcel,
  requestRefund,
  cancelRefund,
  chooseReturnMethod,
  addReturnShipment,
} from './refundSteps'
import { refundOptions } from './refundOptions'
import { parcelLines, refundableItems } from './remainingGoods'

/** Returns the tab of the buyer's after-sales list that contains this request. */
function tabOf(refund: Refund): number {
  if (!hasEnded(refund)) return AfterSalesTab.underWay
  return isRefunded(refund) ? AfterSalesTab.completed : AfterSalesTab.failed
}

/** Returns the signed-in buyer's after-sales request whose id is in `field`. */
function getOwnRefund(request: ApiRequest, field = 'id') {
  const user = request.requireUser()
  const { order, refund } = request.world.orders.getRefund(request.number(field))
  return { order: request.world.orders.getOwn(user.id, order.id), refund }
}

/**
 * Reads the items to refund from the request. Rejects quantities that exceed what can still be refunded, which stale
 * pages can send.
 */
function readItems(order: Row<ShopOrder>, parcels: RefundParcel[]): Refund['items'] {
  const requestedItems = parcels.flatMap(({ deliverId, refundProductList = [] }) =>
    refundProductList.map((it) => ({
      parcelId: Number(deliverId),
      lineId: Number(it.orderProductId),
      quantity: Number(it.refundQuantity),
    })),
  )
  for (const { parcelId, lineId, quantity } of requestedItems) {
    const remaining = parcelLines(order, parcelId).find((it) => it.lineId === lineId)
    if (!remaining || !Number.isInteger(quantity) || quantity < 1) throw new ApiError('所选退款商品有误，请重新选择')
    const { title } = lineOf(order, remaining).goods
    if (remaining.refundableQuantity < 1) throw new ApiError(`${title}已申请售后，请勿重复提交`)
    const sameLine = requestedItems.filter((it) => it.parcelId === parcelId && it.lineId === lineId)
    if (total(sameLine.map((it) => it.quantity)) > remaining.refundableQuantity)
      throw new ApiError(`${title}最多还可退${remaining.refundableQuantity}件`)
  }
  if (requestedItems.length === 0) throw new ApiError('请选择退款商品')
  return requestedItems
}

const returnMethods: readonly number[] = Object.values(RefundMethod)
/** Buyers choose the return method in the after-sales request or after its approval, so two endpoints use this. */
function readReturnMethod(request: { number: (name: 'refundMethod') => number }): RefundMethod {
  const method = request.number('refundMethod')
  if (!returnMethods.includes(method)) throw new ApiError('请选择退货方式')
  return method as RefundMethod
}

function saveRefundRequest(request: ApiRequest<RefundDraft>) {
  const { world } = request
  const order = world.orders.getOwn(request.requireUser().id, request.number('orderId'))
  const type = request.number('refundType')
  const reason = request.number('refundReason')
  if (type !== RefundType.money && type !== RefundType.goods) throw new ApiError('请选择售后类型')
  if (!reason) throw new ApiError('请选择退款原因')
  const method = type === RefundType.goods ? readReturnMethod(request) : undefined
  const parcels = request.json<RefundParcel[]>('jsonStr')
  const items = Array.isArray(parcels) ? readItems(order, parcels) : undefined
  if (!isInFulfilment(order.state)) throw stateError(order, '申请售后')
  if (!canRequestRefund(order)) throw new ApiError('该订单的商品都已申请售后')
  const draft = { type, method, reason, remarks: request.text('remarks'), photos: request.text('imgUrl') }
  // A request without items covers the whole order or, while another request is open, the remaining goods.
  const isWholeOrder = !items && !isBlockedByRefund(order.refunds)
  if (isWholeOrder) requestRefund(world, order.id, draft)
  else requestRefundPerParcel(world, order.id, draft, items ?? refundableItems(order))
  return null
}

/**
 * Returns the address where a supplier accepts returns. Some sample sellers never set one and use their delivery
 * address. Suppliers without an account have a fixed one.
 */
function returnAddress({ accounts, addresses, onboarding }: World, supplierId: number): ReturnAddress {
  const { address, supplierContact } = onboarding.get(supplierId)?.seller ?? {}
  if (address) return { address, ...supplierContact }
  const deliveryAddress = accounts.byId(supplierId) && addresses.of(supplierId)[0]
  if (!deliveryAddress) return returnAddresses[supplierId] ?? {}
  return {
    address: deliveryAddress.address + deliveryAddress.house,
    contactName: deliveryAddress.name,
    contactPhone: deliveryAddress.phone,
  }
}

export function afterSalesRoutes({ get, post, put }: Endpoints) {
  get(refund_reasons, () => refundOptions)
  get(api_orderRefund_page, (request) => {
    const requestedTab = request.number('stateType')
    const requests = request.world.orders
      .of(request.requireUser().id)
      .flatMap((order) =>
        order.refunds.map((refund) => ({ order, refund, requestedAt: refund.steps[0]!.time.getTime() })),
      )
      .filter(({ refund }) => !requestedTab || tabOf(refund) === requestedTab)
      .sort((a, b) => b.requestedAt - a.requestedAt)
    return { list: request.paginate(requests).map(({ order, refund }) => toRefundResponse(order, refund)) }
  })
  get(refund_detail, (request) => {
    const { order, refund } = getOwnRefund(request)
    return toRefundResponse(order, refund)
  })
  get(return_address, (request) => {
    const { order, refund } = getOwnRefund(request, 'returnId')
    const parcel = order.parcels.find(({ id }) => id === refund.parcelId) ?? order.parcels[0]!
    return [returnAddress(request.world, parcel.supplierId)]
  })

  post(refund_save, saveRefundRequest)
  put(refund_update, (request) => {
    const { id } = getOwnRefund(request).refund
    const [express, expressNo] = [request.text('express'), request.text('expressNo').trim()]
    // The app sends the return method first. The courier and tracking number follow when the goods have been sent.
    if (!express && !expressNo) chooseReturnMethod(request.world, id, readReturnMethod(request))
    else if (express && expressNo) addReturnShipment(request.world, id, { express, expressNo })
    else throw new ApiError('请填写快递公司和单号')
    return null
  })
  get(refund_cancel, (request) => {
    cancelRefund(request.world, getOwnRefund(request, 'refundId').refund.id)
    return null
  })
  post(refunded_order_delete, (request) => {
    const { id, state } = request.world.orders.getOwn(request.requireUser().id, request.number('id'))
    if (state !== OrderState.cancelled && state !== RefundState.refunded) throw new ApiError('退款完成后才能删除记录')
    request.world.orders.change(id, { isDeletedByBuyer: true })
    return null
  })
}
