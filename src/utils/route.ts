/**
 * Callback-based requests for wallet, membership, activity reminders and share records. Facade for external callers.
 */
import { openMiniProgram } from '@/payment/openMiniProgram'
import type { UntypedFields } from '@/types/endpoint'
import type { Id } from '@/types/account'
import type { ServerConfig } from '@/types/config'
import type { Endpoint } from '@/types/endpoint'
import {
  activity_remind,
  activity_remind_cancel,
  config_get,
  membership_buy,
  recharge_create,
  recharge_rules,
  share_record,
  wallet_logs,
  wallet_summary,
} from '@/types/endpoints'
import type { ShareChannel, ShareInfoType } from '@/types/payment'
import type { RechargeRule } from '@/types/wallet'
import { getRequest, postRequest, type OnSuccess } from './request'

export { balancePay } from './paymentCallbacks'

const post =
  <Data, RequestFields extends object = UntypedFields>(path: Endpoint<Data, RequestFields>) =>
  (fields: NoInfer<RequestFields>, then?: OnSuccess<Data>) =>
    postRequest(path, fields, then)

/**
 * Starts the purchase of a membership plan. `vipPay` continues it in the companion mini program, which doesn't report
 * the result.
 */
export const vip = post(membership_buy)
export const vipPay = (id: Id, status: number | string, amount: number | string) => openMiniProgram(id, amount, status)

/** Wallet: balance, recharge amounts on offer, new recharge (pay it with `balancePay`) and transactions. */
export const extendNew = post(wallet_summary)
export const balance = (fields: UntypedFields, then: OnSuccess<RechargeRule[]>) =>
  getRequest(recharge_rules, fields, then)
export const remainder = post(recharge_create)
export const balanceLogs = post(wallet_logs)

export const addActivityRemind = post(activity_remind)
export const cancelActivityRemind = post(activity_remind_cancel)

export const getConfing = (then: OnSuccess<ServerConfig>, showLoading?: boolean) =>
  getRequest(config_get, {}, then, showLoading)

export const share = (
  type: ShareChannel,
  uid: Id | undefined,
  page: string,
  merchantId: Id | undefined,
  shopId: Id | undefined,
  shareInfoType: ShareInfoType,
  bindId: Id,
) => postRequest(share_record, { type, uid, page, merchantId, shopId, shareInfoType, bindId })
