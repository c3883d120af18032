import type { Invoice } from '../../src/types/invoice'
import { invoice_list, myLibrary_order } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { Asked, Endpoints } from '../answer'
import { yuan } from '../shop/prices'
import { orderRow } from './orderRows'
import { paidFor } from './orders'

const DAY = 86_400_000
/** Days covered by each `dateType`, from 1: week, month, quarter, year. */
const RANGES = [7, 30, 90, 365]

/** Returns the user's invoices, one per order. They are requested outside the app. */
function invoices(asked: Asked): Invoice[] {
  const [title, state, range] = [
    asked.text('title').trim(),
    asked.number('state'),
    RANGES[asked.number('dateType') - 1],
  ]
  const since = range ? Date.now() - range * DAY : 0
  return asked.world.orders
    .of(asked.signedIn().id)
    .filter(({ invoice, createDate }) => invoice && createDate.getTime() >= since)
    .map((order) => ({ id: order.id, ...order.invoice!, money: yuan(paidFor(order)) }))
    .filter((it) => it.title.includes(title) && (!state || Number(it.state) === state))
}

export function invoiceRoutes({ get }: Endpoints) {
  get(invoice_list, (asked) => ({ list: asked.page(invoices(asked)) }))
  get(myLibrary_order, (asked) => {
    const bought = asked.world.orders.of(asked.signedIn().id).filter(({ state }) => state === OrderState.completed)
    return asked.page(bought).map((order) => orderRow(asked, order))
  })
}
