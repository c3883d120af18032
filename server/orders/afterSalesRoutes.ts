import { isOnCourse } from '../../src/orders/orderPhases'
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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { total } from '../shop/products'
import { returnAddresses } from '../shop/suppliers'
import type { Row } from '../table'
import type { World } from '../world'
import { lineOf, type ShopOrder } from './orders'
import { canBeGivenBack, checkState } from './orderState'
import { refundRow } from './refundRows'
import { hasEnded, isPaidBack, type Refund } from './refunds'
import { askForParcels, askRefund, cancelRefund, chooseWayBack, sendBack } from './refundSteps'
import { refundChoices } from './refundChoices'
import { leftOf } from './whatIsLeft'

function tabOf(refund: Refund): number {
  if (!hasEnded(refund)) return AfterSalesTab.underWay
  return isPaidBack(refund) ? AfterSalesTab.completed : AfterSalesTab.failed
}

function ownRefund(asked: Asked, field = 'id') {
  const user = asked.signedIn()
  const { order, refund } = asked.world.orders.refund(asked.number(field))
  return { order: asked.world.orders.own(user.id, order.id), refund }
}

/** Returns the requested pieces. Rejects quantities that exceed what is left, which stale pages can send. */
function wantedPieces(order: Row<ShopOrder>, parcels: RefundParcel[]): Refund['pieces'] {
  const wanted = parcels.flatMap(({ deliverId, refundProductList = [] }) =>
    refundProductList.map((it) => ({
      parcelId: Number(deliverId),
      lineId: Number(it.orderProductId),
      quantity: Number(it.refundQuantity),
    })),
  )
  for (const { parcelId, lineId, quantity } of wanted) {
    const left = leftOf(order, parcelId).find((it) => it.lineId === lineId)
    if (!left || !Number.isInteger(quantity) || quantity < 1) throw new Refusal('所选退款商品有误，请重新选择')
    const { title } = lineOf(order, left).goods
    if (left.free < 1) throw new Refusal(`${title}已申请售后，请勿重复提交`)
    const same = wanted.filter((it) => it.parcelId === parcelId && it.lineId === lineId)
    if (total(same.map((it) => it.quantity)) > left.free) throw new Refusal(`${title}最多还可退${left.free}件`)
  }
  if (wanted.length === 0) throw new Refusal('请选择退款商品')
  return wanted
}

const ways: readonly number[] = Object.values(RefundMethod)
function wayBack(asked: { number: (name: 'refundMethod') => number }): RefundMethod {
  const way = asked.number('refundMethod')
  if (!ways.includes(way)) throw new Refusal('请选择退货方式')
  return way as RefundMethod
}

function save(asked: Asked<RefundDraft>) {
  const { world } = asked
  const order = world.orders.own(asked.signedIn().id, asked.number('orderId'))
  const type = asked.number('refundType')
  const reason = asked.number('refundReason')
  if (type !== RefundType.money && type !== RefundType.goods) throw new Refusal('请选择售后类型')
  if (!reason) throw new Refusal('请选择退款原因')
  const method = type === RefundType.goods ? wayBack(asked) : undefined
  const parcels = asked.json<RefundParcel[]>('jsonStr')
  const wanted = Array.isArray(parcels) ? wantedPieces(order, parcels) : undefined
  if (!isOnCourse(order.state)) checkState(order, '申请售后')
  if (!canBeGivenBack(order)) throw new Refusal('该订单的商品都已申请售后')
  const request = { type, method, reason, remarks: asked.text('remarks'), proofs: asked.text('imgUrl') }
  if (wanted) askForParcels(world, order.id, request, wanted)
  else askRefund(world, order.id, request)
  return null
}

/**
 * Returns the address where a supplier accepts returns. Some sample sellers never set one and use their delivery
 * address.
 */
function returnAddress({ accounts, addresses, onboarding }: World, supplier: number): ReturnAddress {
  const { address, supplierContact } = onboarding.get(supplier)?.seller ?? {}
  if (address) return { address, ...supplierContact }
  const own = accounts.byId(supplier) && addresses.of(supplier)[0]
  if (!own) return returnAddresses[supplier] ?? {}
  return { address: own.address + own.house, contactName: own.name, contactPhone: own.phone }
}

export function afterSalesRoutes({ get, post, put }: Endpoints) {
  get(refund_reasons, () => refundChoices)
  get(api_orderRefund_page, (asked) => {
    const tab = asked.number('stateType')
    const requests = asked.world.orders
      .of(asked.signedIn().id)
      .flatMap((order) => order.refunds.map((refund) => ({ order, refund, asked: refund.steps[0]!.time.getTime() })))
      .filter(({ refund }) => !tab || tabOf(refund) === tab)
      .sort((a, b) => b.asked - a.asked)
    return { list: asked.page(requests).map(({ order, refund }) => refundRow(order, refund)) }
  })
  get(refund_detail, (asked) => {
    const { order, refund } = ownRefund(asked)
    return refundRow(order, refund)
  })
  get(return_address, (asked) => {
    const { order, refund } = ownRefund(asked, 'returnId')
    const parcel = order.parcels.find(({ id }) => id === refund.parcelId) ?? order.parcels[0]!
    return [returnAddress(asked.world, parcel.supplierId)]
  })

  post(refund_save, save)
  put(refund_update, (asked) => {
    const { id } = ownRefund(asked).refund
    const [express, expressNo] = [asked.text('express'), asked.text('expressNo').trim()]
    if (!express && !expressNo) chooseWayBack(asked.world, id, wayBack(asked))
    else if (express && expressNo) sendBack(asked.world, id, { express, expressNo })
    else throw new Refusal('请填写快递公司和单号')
    return null
  })
  get(refund_cancel, (asked) => {
    cancelRefund(asked.world, ownRefund(asked, 'refundId').refund.id)
    return null
  })
  post(refunded_order_delete, (asked) => {
    const { id, state } = asked.world.orders.own(asked.signedIn().id, asked.number('id'))
    if (state !== OrderState.cancelled && state !== RefundState.refunded) throw new Refusal('退款完成后才能删除记录')
    asked.world.orders.change(id, { isHidden: true })
    return null
  })
}
