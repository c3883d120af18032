import type { Invoice } from '../../src/types/invoice'
import { invoice_list, myLibrary_order } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { ApiRequest, Endpoints } from '../endpoints'
import { toYuan } from '../shop/prices'
import { toOrderResponse } from './orderResponses'
import { totalPayment } from './orders'

const DAY_MS = 86_400_000
/** Days covered by the date filter. `dateType` 1 is the last week, 2 the last month, 3 the quarter, 4 the year. */
const FILTER_DAYS = [7, 30, 90, 365]

function filterInvoices(request: ApiRequest): Invoice[] {
  const title = request.text('title').trim()
  const state = request.number('state')
  const days = FILTER_DAYS[request.number('dateType') - 1]
  const since = days ? Date.now() - days * DAY_MS : 0
  return request.world.orders
    .of(request.requireUser().id)
    .filter(({ invoice, createDate }) => invoice && createDate.getTime() >= since)
    .map((order) => ({ id: order.id, ...order.invoice!, money: toYuan(totalPayment(order)) }))
    .filter((it) => it.title.includes(title) && (!state || Number(it.state) === state))
}

export function invoiceRoutes({ get }: Endpoints) {
  get(invoice_list, (request) => ({ list: request.paginate(filterInvoices(request)) }))
  // Despite its name, this endpoint returns the user's completed orders.
  get(myLibrary_order, (request) => {
    const completedOrders = request.world.orders
      .of(request.requireUser().id)
      .filter(({ state }) => state === OrderState.completed)
    return request.paginate(completedOrders).map((order) => toOrderResponse(request, order))
  })
}
