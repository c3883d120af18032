import {
  type CommissionOrder,
  CommissionState,
  type DistributorInfo,
  SalesCustomerType,
  type TeamMember,
  DistributorState,
} from '../../src/types/distribution'
import {
  deal_list,
  distribution_apply,
  distribution_config,
  distribution_info,
  distribution_join,
  distribution_products,
  partner_count,
  partner_list,
  sales_list,
  sales_summary,
  settlement_list,
  settlement_total,
  shop_service_fees,
} from '../../src/types/endpoints'
import { formatCents } from '../../src/utils/money'
import type { ApiRequest, Endpoints } from '../endpoints'
import { totalPayment, type ShopOrder } from '../orders/orders'
import { isRefunded } from '../orders/refunds'
import { specifications } from '../shop/productResponses'
import { total } from '../shop/products'
import { timeText } from '../time'
import type { Account } from '../users/accounts'
import { totalAmount, type Earning, earningsOf, earningsSummary } from './commissions'
import { applyToProgramme, distributionConfig, joinProgramme } from './joining'

const ownEarnings = (request: ApiRequest) => earningsOf(request.world, request.requireUser().id)
const refundedAmount = ({ refunds }: ShopOrder) => total(refunds.filter(isRefunded).map(({ money }) => money))

function startOfDay(daysAgo: number): Date {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo)
}
const isThisMonth = (time: Date) => timeText(time).slice(0, 7) === timeText(new Date()).slice(0, 7)

/**
 * Whether a time is in a period: '0' is today, '-1' yesterday, '-7' today and the seven days before, '1' the current
 * month, and '' all time.
 */
function isInPeriod(period: string, time: Date): boolean {
  if (!period) return true
  const days = Number(period)
  if (days === 1) return isThisMonth(time)
  return time >= startOfDay(-days) && (days !== -1 || time < startOfDay(0))
}

/** Commissions on sales to customers. The fees of small shops have a list of their own. */
const ownCommissions = (request: ApiRequest) => ownEarnings(request).filter(({ type }) => type !== 'shop')

function customerType({ world: { accounts } }: ApiRequest, { type, order }: Earning): number {
  if (type === 'indirect') return SalesCustomerType.indirect
  const isDistributor = accounts.byId(order.userId)?.isDistriUser === DistributorState.distributor
  return isDistributor ? SalesCustomerType.distributor : SalesCustomerType.direct
}

const filterSettlements = (request: ApiRequest) =>
  ownEarnings(request).filter(
    ({ state, time }) => state === request.number('state') && isInPeriod(request.text('timeType'), time),
  )

/** Data for all lists of earnings. Each list returns some of it under other field names. */
function commonFields({ world }: ApiRequest, { order, state, amount }: Earning) {
  const { nickName = '', avatar = '' } = world.accounts.byId(order.userId) ?? {}
  return {
    nickName,
    avatar,
    time: timeText(order.createDate),
    titles: order.lines.map(({ goods }) => goods.title),
    amountsAndState: { orderMoney: formatCents(totalPayment(order)), money: formatCents(amount), state },
  }
}
function toSaleResponse(request: ApiRequest, earning: Earning): CommissionOrder {
  const { nickName, avatar, time, titles, amountsAndState } = commonFields(request, earning)
  const productList = titles.map((title) => ({ title }))
  return {
    ...amountsAndState,
    createName: nickName,
    createAvatar: avatar,
    updateDate: time,
    orderId: earning.order.id,
    productList,
  }
}
function toDealResponse(request: ApiRequest, earning: Earning): CommissionOrder {
  const { createName, ...fields } = toSaleResponse(request, earning)
  return { ...fields, nickName: createName }
}
function toSettlementResponse(request: ApiRequest, earning: Earning): CommissionOrder {
  const { nickName, avatar, time, titles, amountsAndState } = commonFields(request, earning)
  const products = JSON.stringify(titles.map((productName) => ({ productName })))
  return { ...amountsAndState, nickName, avatar, orderCreateDate: time, products }
}

function toDistributorInfo(request: ApiRequest): DistributorInfo {
  const { nickName, avatar, isDistriUser: state } = request.requireUser()
  const summary = earningsSummary(request.world, request.requireUser().id)
  const settledThisMonth = ownEarnings(request).filter(
    (it) => it.state === CommissionState.settled && isThisMonth(it.time),
  )
  return {
    nickName,
    avatar,
    state,
    total: formatCents(summary.total),
    wjMoney: formatCents(summary.waiting),
    balance: formatCents(summary.available),
    cumulative: formatCents(summary.withdrawn),
    salesVolume: formatCents(total(ownCommissions(request).map(({ order }) => totalPayment(order)))),
    orderCount: ownCommissions(request).length,
    monthTotal: formatCents(totalAmount(settledThisMonth)),
  }
}

/** Customers whom the signed-in user has referred. */
const ownCustomers = ({ world, user }: ApiRequest) => (user ? world.accounts.customersOf(user.id) : [])
const hasJoinedThisMonth = ({ createDate = '' }: Account) => createDate.startsWith(timeText(new Date()).slice(0, 7))

/** Value of `dayType` that selects customers who joined in the current month. */
const JOINED_THIS_MONTH = 2
/** Value of `type` that selects customers whom the user's own customers have referred. */
const INDIRECT_CUSTOMERS = 1

function filterCustomers(request: ApiRequest): Account[] {
  const customers = ownCustomers(request)
  if (request.number('dayType') === JOINED_THIS_MONTH) return customers.filter(hasJoinedThisMonth)
  if (request.number('type') !== INDIRECT_CUSTOMERS) return customers
  const referrerName = request.text('nickName')
  const referrers = customers.filter(({ nickName }) => nickName.includes(referrerName))
  return referrers.flatMap(({ id }) => request.world.accounts.customersOf(id))
}

/** `money` is the total of the customer's orders for which the signed-in user earns a commission. */
function toReferredCustomerResponse(
  request: ApiRequest,
  { id, nickName, avatar, mobile, createDate, pid }: Account,
): TeamMember {
  const { world } = request
  const orders = ownCommissions(request).flatMap(({ order }) => (order.userId === id ? [order] : []))
  return {
    avatar,
    nickName,
    phone: mobile,
    createDate,
    money: formatCents(total(orders.map(totalPayment))),
    person: world.accounts.customersOf(id).length,
    pname: world.accounts.byId(Number(pid))?.nickName,
  }
}

/** SKUs of all products that earn a commission, with the quantity and amount bought by the user's customers. */
function listProductsWithCommission(request: ApiRequest) {
  // Number of days to include; 0 includes all.
  const days = request.number('timeType')
  const soldLines = ownCommissions(request)
    .filter(({ order }) => !days || order.createDate >= startOfDay(days - 1))
    .flatMap(({ order }) => order.lines)
  const goods = request.world.products
    .all()
    .filter(({ isOfficial, title }) => isOfficial && title.includes(request.text('title')))
  return goods.flatMap(({ pic, title, skus }) =>
    skus.map((sku) => {
      const lines = soldLines.filter(({ skuId }) => skuId === sku.id)
      return {
        pic: sku.pic ?? pic,
        title,
        specs: specifications(sku),
        productNumber: `VN${String(sku.id).padStart(6, '0')}`,
        payMoney: formatCents(total(lines.map(({ price, quantity }) => price * quantity))),
        quantity: total(lines.map(({ quantity }) => quantity)),
      }
    }),
  )
}

/** Endpoints for the distribution programme, in which users earn commissions by referring customers. */
export function distributionRoutes({ get, post }: Endpoints) {
  post(distribution_config, distributionConfig)
  post(distribution_apply, applyToProgramme)
  post(distribution_join, joinProgramme)
  get(distribution_info, toDistributorInfo)
  get(partner_count, (request) => ({
    total: ownCustomers(request).length,
    monthTotal: ownCustomers(request).filter(hasJoinedThisMonth).length,
  }))
  get(partner_list, (request) => ({
    list: request.paginate(filterCustomers(request)).map((it) => toReferredCustomerResponse(request, it)),
  }))
  get(sales_summary, (request) => {
    const orders = ownCommissions(request).map(({ order }) => order)
    const totalPaid = total(orders.map(totalPayment))
    const totalRefunded = total(orders.map(refundedAmount))
    return {
      totalMoney: formatCents(totalPaid),
      refundMoney: formatCents(totalRefunded),
      actualMoney: formatCents(totalPaid - totalRefunded),
    }
  })
  get(sales_list, (request) => {
    const type = request.number('type')
    const matchingCommissions = ownCommissions(request).filter((it) => !type || customerType(request, it) === type)
    return request.paginate(matchingCommissions).map((it) => toSaleResponse(request, it))
  })
  get(deal_list, (request) => request.paginate(ownCommissions(request)).map((it) => toDealResponse(request, it)))
  get(settlement_list, (request) =>
    request.paginate(filterSettlements(request)).map((it) => toSettlementResponse(request, it)),
  )
  get(settlement_total, (request) => formatCents(totalAmount(filterSettlements(request))))
  get(distribution_products, (request) => request.paginate(listProductsWithCommission(request)))
  get(shop_service_fees, (request) => {
    const fees = ownEarnings(request).filter(({ type }) => type === 'shop')
    return {
      list: request.paginate(fees).map((it) => {
        const { nickName, time, amountsAndState } = commonFields(request, it)
        const { money: serviceShopMoney, ...fields } = amountsAndState
        return { ...fields, serviceShopMoney, orderId: it.order.id, nickName, createDate: time }
      }),
    }
  })
}
