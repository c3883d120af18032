import {
  type CommissionOrder,
  CommissionState,
  type DistributorInfo,
  SalesCustomerType,
  type TeamMember,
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
import { yuan } from '../../src/utils/money'
import type { Asked, Endpoints } from '../answer'
import { paidFor, type ShopOrder } from '../orders/orders'
import { isPaidBack } from '../orders/refunds'
import { specifications } from '../shop/productRows'
import { total } from '../shop/products'
import { timeText } from '../time'
import type { Account } from '../users/accounts'
import { amountOf, type Earning, earningsOf, earningsSummary } from './commissions'
import { apply, distributionConfig, join } from './joining'

const earnings = (asked: Asked) => earningsOf(asked.world, asked.signedIn().id)
const returned = ({ refunds }: ShopOrder) => total(refunds.filter(isPaidBack).map(({ money }) => money))

function startOfDay(daysAgo: number): Date {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo)
}
const isThisMonth = (time: Date) => timeText(time).slice(0, 7) === timeText(new Date()).slice(0, 7)

/**
 * Filters by period: 0 is today, -1 yesterday, -7 the last seven days, 1 the current month. An empty period includes
 * everything.
 */
function isIn(period: string, time: Date): boolean {
  if (!period) return true
  const days = Number(period)
  if (days === 1) return isThisMonth(time)
  return time >= startOfDay(-days) && (days !== -1 || time < startOfDay(0))
}

/** Commissions on sales to customers. The fees of small shops have a list of their own. */
const sales = (asked: Asked) => earnings(asked).filter(({ way }) => way !== 'shop')

function customerType({ world: { accounts } }: Asked, { way, order }: Earning): number {
  if (way === 'indirect') return SalesCustomerType.indirect
  const isDistributor = accounts.byId(order.userId)?.isDistriUser === 2
  return isDistributor ? SalesCustomerType.distributor : SalesCustomerType.direct
}

const settled = (asked: Asked) =>
  earnings(asked).filter(({ state, time }) => state === asked.number('state') && isIn(asked.text('timeType'), time))

/** Data that all lists contain, though under different field names. */
function row({ world }: Asked, { order, state, amount }: Earning) {
  const { nickName = '', avatar = '' } = world.accounts.byId(order.userId) ?? {}
  return {
    nickName,
    avatar,
    time: timeText(order.createDate),
    titles: order.lines.map(({ goods }) => goods.title),
    earned: { orderMoney: yuan(paidFor(order)), money: yuan(amount), state },
  }
}
function saleRow(asked: Asked, earning: Earning): CommissionOrder {
  const { nickName, avatar, time, titles, earned } = row(asked, earning)
  const productList = titles.map((title) => ({ title }))
  return {
    ...earned,
    createName: nickName,
    createAvatar: avatar,
    updateDate: time,
    orderId: earning.order.id,
    productList,
  }
}
function dealRow(asked: Asked, earning: Earning): CommissionOrder {
  const { createName, ...fields } = saleRow(asked, earning)
  return { ...fields, nickName: createName }
}
function settlementRow(asked: Asked, earning: Earning): CommissionOrder {
  const { nickName, avatar, time, titles, earned } = row(asked, earning)
  const products = JSON.stringify(titles.map((productName) => ({ productName })))
  return { ...earned, nickName, avatar, orderCreateDate: time, products }
}

function info(asked: Asked): DistributorInfo {
  const { nickName, avatar, isDistriUser: state } = asked.signedIn()
  const { total: all, available, waiting, withdrawn } = earningsSummary(asked.world, asked.signedIn().id)
  const month = earnings(asked).filter((it) => it.state === CommissionState.settled && isThisMonth(it.time))
  return {
    nickName,
    avatar,
    state,
    total: yuan(all),
    wjMoney: yuan(waiting),
    balance: yuan(available),
    cumulative: yuan(withdrawn),
    salesVolume: yuan(total(sales(asked).map(({ order }) => paidFor(order)))),
    orderCount: sales(asked).length,
    monthTotal: yuan(amountOf(month)),
  }
}

const customers = ({ world, user }: Asked) => (user ? world.accounts.customersOf(user.id) : [])
const isNew = ({ createDate = '' }: Account) => createDate.startsWith(timeText(new Date()).slice(0, 7))

function members(asked: Asked): Account[] {
  const direct = customers(asked)
  if (asked.number('dayType') === 2) return direct.filter(isNew)
  if (asked.number('type') !== 1) return direct
  // Second-level customers are filtered by the name of the customer who referred them.
  const words = asked.text('nickName')
  const { accounts } = asked.world
  return direct.filter(({ nickName }) => nickName.includes(words)).flatMap(({ id }) => accounts.customersOf(id))
}

/** `money` is the total of the customer's orders on which the user earns a commission. */
function memberRow(asked: Asked, { id, nickName, avatar, mobile, createDate, pid }: Account): TeamMember {
  const { world } = asked
  const orders = sales(asked).flatMap(({ order }) => (order.userId === id ? [order] : []))
  return {
    avatar,
    nickName,
    phone: mobile,
    createDate,
    money: yuan(total(orders.map(paidFor))),
    person: world.accounts.customersOf(id).length,
    pname: world.accounts.byId(Number(pid))?.nickName,
  }
}

/** SKUs of all products that earn a commission, with the quantity and amount bought by the user's customers. */
function programmeGoods(asked: Asked) {
  const days = asked.number('timeType')
  const sold = sales(asked)
    .filter(({ order }) => !days || order.createDate >= startOfDay(days - 1))
    .flatMap(({ order }) => order.lines)
  const goods = asked.world.products
    .all()
    .filter(({ isOfficial, title }) => isOfficial && title.includes(asked.text('title')))
  return goods.flatMap(({ pic, title, skus }) =>
    skus.map((sku) => {
      const lines = sold.filter(({ skuId }) => skuId === sku.id)
      return {
        pic: sku.pic ?? pic,
        title,
        specs: specifications(sku),
        productNumber: `VN${String(sku.id).padStart(6, '0')}`,
        payMoney: yuan(total(lines.map(({ price, quantity }) => price * quantity))),
        quantity: total(lines.map(({ quantity }) => quantity)),
      }
    }),
  )
}

/** Endpoints for the distribution programme, in which users earn commissions by referring customers. */
export function distributionRoutes({ get, post }: Endpoints) {
  post(distribution_config, distributionConfig)
  post(distribution_apply, apply)
  post(distribution_join, join)
  get(distribution_info, info)
  get(partner_count, (asked) => ({
    total: customers(asked).length,
    monthTotal: customers(asked).filter(isNew).length,
  }))
  get(partner_list, (asked) => ({ list: asked.page(members(asked)).map((it) => memberRow(asked, it)) }))
  get(sales_summary, (asked) => {
    const orders = sales(asked).map(({ order }) => order)
    const [all, back] = [total(orders.map(paidFor)), total(orders.map(returned))]
    return { totalMoney: yuan(all), refundMoney: yuan(back), actualMoney: yuan(all - back) }
  })
  get(sales_list, (asked) => {
    const type = asked.number('type')
    const wanted = sales(asked).filter((it) => !type || customerType(asked, it) === type)
    return asked.page(wanted).map((it) => saleRow(asked, it))
  })
  get(deal_list, (asked) => asked.page(sales(asked)).map((it) => dealRow(asked, it)))
  get(settlement_list, (asked) => asked.page(settled(asked)).map((it) => settlementRow(asked, it)))
  get(settlement_total, (asked) => yuan(amountOf(settled(asked))))
  get(distribution_products, (asked) => asked.page(programmeGoods(asked)))
  get(shop_service_fees, (asked) => {
    const fees = earnings(asked).filter(({ way }) => way === 'shop')
    return {
      list: asked.page(fees).map((it) => {
        const { nickName, time, earned } = row(asked, it)
        const { money: serviceShopMoney, ...fields } = earned
        return { ...fields, serviceShopMoney, orderId: it.order.id, nickName, createDate: time }
      }),
    }
  })
}
