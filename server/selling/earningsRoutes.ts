import {
  seller_earnings,
  seller_earningsList,
  seller_isUseCoupon,
  seller_sellerUseCoupon,
  seller_user_exemptCoupon,
} from '../../src/types/endpoints'
import { type EarningsRecord, EarningsStatus } from '../../src/types/earnings'
import type { ApiRequest, Endpoints } from '../endpoints'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import { timeText } from '../time'
import { canUseCoupons, earningsOf, netEarnings, type SellerEarning, unusedCoupons, redeemCoupons } from './earnings'

const DAY_MS = 86_400_000
/**
 * Periods by `dateType`: all, today, yesterday, the last 7 and the last 30 days. The numbers are days before today, and
 * the last day is included.
 */
const periods = [
  { firstDay: Infinity, lastDay: 0 },
  { firstDay: 0, lastDay: 0 },
  { firstDay: 1, lastDay: 1 },
  { firstDay: 6, lastDay: 0 },
  { firstDay: 29, lastDay: 0 },
]

function filterEarnings(request: ApiRequest): SellerEarning[] {
  const { firstDay, lastDay } = periods[request.number('dateType')] ?? periods[0]!
  const today = new Date().setHours(0, 0, 0, 0)
  const start = today - firstDay * DAY_MS
  const end = today - (lastDay - 1) * DAY_MS
  const isInPeriod = (time: number) => time >= start && time < end
  return earningsOf(request.world, request.requireUser()).filter(({ order }) => isInPeriod(order.createDate.getTime()))
}

function toEarningsResponse(
  { world }: ApiRequest,
  { order, status, fees, waivedFees, grossEarnings, refundDeduction }: SellerEarning,
): EarningsRecord {
  const { avatar, nickName } = world.accounts.byId(order.userId) ?? {}
  const feesInYuan = Object.fromEntries(Object.entries(fees).map(([fee, amount]) => [fee, toYuan(amount)]))
  return {
    orderId: order.id,
    avatar,
    userName: nickName,
    buyTime: timeText(order.createDate),
    orderMoney: toYuan(order.amounts.goodsTotal),
    productName: order.lines.map(({ goods }) => goods.title).join('、'),
    skuNum: total(order.lines.map(({ quantity }) => quantity)),
    orderState: order.state,
    status,
    earningsMoney: toYuan(grossEarnings),
    returnMoney: toYuan(refundDeduction),
    exemptMoney: toYuan(waivedFees),
    serviceCharge: JSON.stringify(feesInYuan),
  }
}

export function earningsRoutes({ get, post }: Endpoints) {
  get(seller_earnings, (request) => {
    const earnings = filterEarnings(request)
    const sumOf = (status: number) => total(earnings.filter((it) => it.status === status).map(netEarnings))
    const [unsettled, settled] = [sumOf(EarningsStatus.unsettled), sumOf(EarningsStatus.settled)]
    return { total: toYuan(unsettled + settled), noSettle: toYuan(unsettled), settle: toYuan(settled) }
  })
  get(seller_earningsList, (request) => {
    const status = request.text('status')
    const earnings = filterEarnings(request).filter((it) => !status || it.status === Number(status))
    return { list: request.paginate(earnings).map((it) => toEarningsResponse(request, it)) }
  })
  get(seller_user_exemptCoupon, (request) =>
    unusedCoupons(request.world, request.requireUser()).map(({ id, title, end, waivedFeeCodes }) => ({
      id,
      couponTitle: title,
      couponEnd: end,
      ruleList: waivedFeeCodes.map((value) => ({ value })),
    })),
  )
  get(seller_isUseCoupon, (request) => canUseCoupons(request.world, request.requireUser(), request.number('orderId')))
  post(seller_sellerUseCoupon, (request) => {
    const ids = request.json<number[]>('couponIds')?.map(Number) ?? []
    redeemCoupons(request.world, request.requireUser(), request.number('orderId'), ids)
    return null
  })
}
