import { useResource } from '@/kit/resource'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { openPage, createActivePageCheck } from '@/kit/pages'
import { hasArrived } from '@/orders/orderPhases'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import {
  merchant_detail,
  order_confirm,
  order_detail,
  order_parcels,
  order_print,
  pickup_notice,
} from '@/types/endpoints'
import { OrderState, type Order } from '@/types/order'

const { toShip, toPickUp, received } = OrderState
/** Type of the message to the buyer. */
const PICKUP_NOTICE = 11
/** Value of `mode` for orders that the buyer has picked up. The endpoint expects a string. */
const PICKED_UP = '1'

export type StoreAction = 'print' | 'ship' | 'notify' | 'handOver'
const buttons: { name: StoreAction; label: string; main?: boolean; states: number[] }[] = [
  { name: 'print', label: '打印小票', states: [toShip, toPickUp] },
  { name: 'ship', label: '确认发货', main: true, states: [toShip] },
  { name: 'notify', label: '通知取件', states: [toPickUp] },
  { name: 'handOver', label: '已提货', main: true, states: [toPickUp] },
]

export function useStoreActions(getMerchantId: () => Id | undefined, onOrderChange: (order: Order) => void) {
  const merchant = useResource(() => call('GET', merchant_detail, { id: getMerchantId() }))

  async function isHandedOver(id: Id): Promise<boolean | undefined> {
    const response = await call('GET', order_detail, { id })
    return response.ok && response.data ? hasArrived(response.data.state) : undefined
  }

  const actions: Record<StoreAction, (order: Order) => Promise<void>> = {
    async print({ id }) {
      const response = await callOrNotify('GET', order_print, { id })
      if (response.ok) msg(response.data?.msg)
    },
    /** Opens the shipping form. If the order has several parcels, the user selects one of them first. */
    async ship({ id, orderType }) {
      const isPageActive = createActivePageCheck()
      const response = await callOrNotify('POST', order_parcels, { id })
      const parcels = response.ok && response.data
      if (!Array.isArray(parcels) || !isPageActive()) return
      const page = parcels.length > 1 ? 'merchant/deliverExtend' : 'merchant/express'
      openPage(page, { id, merchantId: getMerchantId(), orderType })
    },
    async notify({ id }) {
      const response = await callOrNotify('GET', pickup_notice, { orderId: id, bsusinessType: PICKUP_NOTICE })
      if (response.ok) msg('通知成功')
    },
    async handOver(order) {
      const { id } = order
      const response = await sendForm(
        order_confirm,
        { id, mode: PICKED_UP },
        { key: `${id}`, findOnServer: () => isHandedOver(id) },
      )
      if (response.ok && Number(response.data) === 1)
        return onOrderChange({ ...order, state: received, stateName: '已签收' })
      // Without a clear success, reload the order: a colleague may have handed it over already, or the buyer may have
      // requested a refund.
      const reloaded = await call('GET', order_detail, { id })
      if (!reloaded.ok || !reloaded.data) return
      onOrderChange({ ...order, state: reloaded.data.state, stateName: reloaded.data.stateName })
      if (response.ok && !hasArrived(reloaded.data.state)) msg('提货未成功，请刷新后重试')
    },
  }

  /** Stores without a printer have no print button. */
  const buttonsFor = ({ state }: Pick<Order, 'state'>) =>
    buttons.filter(
      ({ name, states }) => states.includes(state) && (name !== 'print' || Number(merchant.data?.printer ?? 1) !== 0),
    )
  return { merchant, actions, buttonsFor }
}
export type StoreActions = ReturnType<typeof useStoreActions>
