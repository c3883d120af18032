/**
 * Callback-based requests for wallet, membership, activity reminders and share records. Facade for external callers.
 */
import { openMiniProgram } from '@/payment/openMiniProgram'
import type { Id } from '@/types/account'
import type { ServerConfig } from '@/types/config'
import type { Endpoint, UntypedFields } from '@/types/endpoint'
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

const createPostRequest =
  <Data, RequestFields extends object = UntypedFields>(path: Endpoint<Data, RequestFields>) =>
  (fields: NoInfer<RequestFields>, then?: OnSuccess<Data>) =>
    postRequest(path, fields, then)

/** Orders a membership plan. Pay it with `vipPay`. */
export const vip = createPostRequest(membership_buy)
/** Opens the payment page of the companion mini program, which doesn't report the result. */
export const vipPay = (id: Id, status: number | string, amount: number | string) => openMiniProgram(id, amount, status)

/** Loads the wallet's balance. */
export const extendNew = createPostRequest(wallet_summary)
/** Loads the recharge amounts that the user can choose from. */
export const balance = (fields: UntypedFields, then: OnSuccess<RechargeRule[]>) =>
  getRequest(recharge_rules, fields, then)
/** Creates a recharge of the wallet. Pay it with `balancePay`. */
export const remainder = createPostRequest(recharge_create)
/** Loads the wallet's transactions. */
export const balanceLogs = createPostRequest(wallet_logs)

export const addActivityRemind = createPostRequest(activity_remind)
export const cancelActivityRemind = createPostRequest(activity_remind_cancel)

export const getConfing = (then: OnSuccess<ServerConfig>, showLoading?: boolean) =>
  getRequest(config_get, {}, then, showLoading)

/** Records on the server that the user has shared a page. `ShareRecord` describes the parameters. */
export const share = (
  type: ShareChannel,
  uid: Id | undefined,
  page: string,
  merchantId: Id | undefined,
  shopId: Id | undefined,
  shareInfoType: ShareInfoType,
  bindId: Id,
) => postRequest(share_record, { type, uid, page, merchantId, shopId, shareInfoType, bindId })
