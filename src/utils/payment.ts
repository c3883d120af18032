/**
 * Starting a payment and learning its result. The server decides how it is paid: on the cashier's web page, in the
 * phone's payment sheet, or by the server itself, which the app only has to confirm.
 *
 * Pages answer a result by replacing themselves. So a payment belongs to the page that is in front when it starts: while
 * that page is covered or closed, no page opens and no result is reported. It asks for the state when it shows again.
 */
import { alertMsgs } from '@/kit/dialogs'
import { call, callAloud } from '@/kit/http'
import type { Fields } from '@/types/endpoint'
import { loadIng, msg } from '@/kit/notices'
import { front, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { companion } from '@/kit/settings'
import { getStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import {
  member_check,
  member_pay,
  member_pay_v2,
  order_check,
  order_check_v2,
  order_pay,
  order_pay_v2,
} from '@/types/endpoints'
import { ALREADY_PAYING, CASHIER, MEMBER_PAYMENT, type PayCheck, type PayResponse } from '@/types/payment'

type OnResult = (isSuccess: boolean) => void

interface Pace {
  /** Milliseconds between two checks. */
  every: number
  /** After so many answers the payment counts as not paid. */
  answers: number
  /** What the loading indicator covers. */
  loading?: 'each check' | 'all checks'
}

/**
 * Asks at a steady pace, without waiting for earlier answers, until one says that the payment is through. A failed check
 * counts as an answer, and the end of the sign-in ends it, so it always settles.
 */
async function isPaid(path: Endpoint<PayCheck>, fields: Fields, { every, answers, loading }: Pace): Promise<boolean> {
  const hide = loading === 'all checks' ? loadIng() : undefined
  let sent = 0
  let answered = 0
  const paid = await new Promise<boolean>((resolve) => {
    const timer = setInterval(async () => {
      if (++sent === answers) clearInterval(timer)
      const outcome = await call('POST', path, fields, loading === 'each check')
      const isSuccess = outcome.ok && outcome.data?.isSuccess === true
      const signedOut = !outcome.ok && outcome.why === 'signed-out'
      if (++answered < answers && !isSuccess && !signedOut) return
      clearInterval(timer)
      resolve(isSuccess)
    }, every)
  })
  hide?.()
  return paid
}

/** Tells whether the page that is in front now still is. */
function startingPage() {
  const page = front.value
  return () => front.value === page
}

/** Where the user was last seen; the payment provider asks for it. */
function lastPlace() {
  const { province, city } = getStorage('loctionAddressMap') || {}
  return { province, city }
}

const isSettled = ({ type }: PayResponse) => type === 2 || type === 3
const openCashier = ({ payUrl }: PayResponse) => openPage('pages/web-view/web-view', { url: payUrl })
const payInSheet = ({ timeStamp, nonceStr, packages, signType, sign }: PayResponse) =>
  phone.payInSheet({ timeStamp, nonceStr, package: packages, signType, paySign: sign })

/** Pays an order. A payment at the cashier reports nothing: the page asks `paySuccess` when it shows again. */
export const payOrder = (orderId: Id, onResult: OnResult) =>
  requestOrderPayment({ id: orderId, ...lastPlace() }, onResult)

async function requestOrderPayment(order: { id: Id; province?: string; city?: string }, onResult: OnResult) {
  const isInFront = startingPage()
  const outcome = await callAloud('POST', order_pay, order)
  if (!outcome.ok || !isInFront()) return
  const data = outcome.data ?? {}
  const alreadyPaying = data.code === ALREADY_PAYING
  const atCashier = data.channel === CASHIER
  if (alreadyPaying) setTimeout(() => alertMsgs('当前订单正在支付或30秒后重试', '我知道了'), 3000)
  if (atCashier) openCashier(data)
  if (!isSettled(data) || (atCashier && alreadyPaying)) return
  const paid = await isPaid(order_check, { id: order.id }, { every: 800, answers: 5, loading: 'each check' })
  if (isInFront()) onResult(paid)
}

/** Asks for the result of an order that the user has just paid at the cashier. */
export async function paySuccess(orderId: Id, onResult: OnResult) {
  const isInFront = startingPage()
  const paid = await isPaid(order_check, { id: orderId }, { every: 800, answers: 6, loading: 'all checks' })
  if (isInFront()) onResult(paid)
}

/** Pays inside the companion mini program; `payType` comes from its route. */
export async function payAppOrder(
  orderId: Id,
  openId: string,
  payType: number | string | undefined,
  onResult: OnResult,
) {
  const isInFront = startingPage()
  const forMember = Number(payType) === MEMBER_PAYMENT
  const fields = { id: orderId, openId, ...lastPlace(), ...(forMember && { status: MEMBER_PAYMENT }) }
  const outcome = await call('POST', forMember ? member_pay_v2 : order_pay_v2, fields, true)
  if (!outcome.ok || !isInFront()) return
  const data = outcome.data ?? {}
  const check = (pace: Pace) =>
    forMember ? isPaid(member_check, { logsId: orderId }, pace) : isPaid(order_check_v2, { id: orderId }, pace)

  let paid = false
  if (isSettled(data)) paid = await check({ every: 200, answers: 5, loading: 'each check' })
  else if (await payInSheet(data)) paid = await check({ every: 500, answers: 6, loading: 'all checks' })
  else msg('支付失败')
  if (isInFront()) onResult(paid)
}

/** Pays a wallet recharge. Nothing is reported of a payment at the cashier, nor when the user closes the sheet. */
export async function balancePay(id: Id, status: number | string, _amount: number | string, onResult: OnResult) {
  const isInFront = startingPage()
  const outcome = await call('POST', member_pay, { id, status })
  if (!outcome.ok || !isInFront()) return
  const data = outcome.data ?? {}
  const isSettledByServer = data.type === 2
  if (!isSettledByServer && data.channel === CASHIER) return openCashier(data)
  if (!isSettledByServer && !(await payInSheet(data))) return
  const paid = await isPaid(member_check, isSettledByServer ? { strategyId: id } : { logsId: id }, {
    every: 200,
    answers: 5,
  })
  if (isInFront()) onResult(paid)
}

/** Opens the payment page of the companion mini program. The app learns nothing back. */
export function openMiniProgram(orderId: Id, payMoney: number | string, payType?: number | string) {
  if (!phone.hasWeChat()) return void msg('您的手机上未安装微信')
  const query = new URLSearchParams({ orderId: String(orderId), payMoney: String(payMoney) })
  if (payType) query.set('payType', String(payType))
  phone
    .openMiniProgram({ ...companion, path: `/topic/wxPay/index?${query}` })
    .catch((error: unknown) => console.warn('The mini program did not open.', error))
}
