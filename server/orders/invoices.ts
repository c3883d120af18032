import type { Invoice } from '../../src/types/invoice'
import { invoice_list, myLibrary_order } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { ApiRequest, Endpoints } from '../endpoints'
import { yuan } from '../shop/prices'
import { orderRow } from './orderRows'
import { paidFor } from './orders'

const DAY = 86_400_000
/** Days covered by each `dateType`, from 1: week, month, quarter, year. */
const RANGES = [7, 30, 90, 365]

/** Returns the user's invoices, one per order. They are requested outside the app. */
function invoices(request: ApiRequest): Invoice[] {
  const [title, state, range] = [
    request.text('title').trim(),
    request.number('state'),
    RANGES[request.number('dateType') - 1],
  ]
  const since = range ? Date.now() - range * DAY : 0
  return request.world.orders
    .of(request.requireUser().id)
    .filter(({ invoice, createDate }) => invoice && createDate.getTime() >= since)
    .map((order) => ({ id: order.id, ...order.invoice!, money: yuan(paidFor(order)) }))
    .filter((it) => it.title.includes(title) && (!state || Number(it.state) === state))
}

export function invoiceRoutes({ get }: Endpoints) {
  get(invoice_list, (request) => ({ list: request.page(invoices(request)) }))
  get(myLibrary_order, (request) => {
    const bought = request.world.orders
      .of(request.requireUser().id)
      .filter(({ state }) => state === OrderState.completed)
    return request.page(bought).map((order) => orderRow(request, order))
  })
}
