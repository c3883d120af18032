/**
 * The texts for buyers, sellers and stores about after-sales requests come from tables. Each place in the app has its
 * own table, because the wording differs on purpose. A row applies to the listed request types, states and return
 * methods. Several rows may apply to the same request.
 */
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'

const S = RefundState

export const METHOD_NOT_CHOSEN = 0
/** Matches every request type or return method. */
export const ANY = undefined
/** Request types without a return of goods. */
export const WITHOUT_RETURN = [RefundType.money, RefundType.difference]
export const WITH_RETURN = [RefundType.goods]
export const BY_COURIER = [RefundMethod.byCourier]
export const TO_STORE = [RefundMethod.toStore]
export const REFUSED_AT_DOOR = [RefundMethod.refusedAtDoor]
export const SHIPPED_BACK = [...BY_COURIER, ...REFUSED_AT_DOOR]
export const IN_REVIEW = [S.requested, S.inReview]

export type RefundCase<Result> = [
  requestTypes: number[] | undefined,
  states: number[],
  returnMethods: number[] | undefined,
  result: Result,
]

export type RefundStatus = Pick<OrderRefund, 'refundState' | 'refundType' | 'refundMethod'>

/** The server may return unknown codes above `failed`; they are failures too. */
export const refundStateOf = ({ refundState: state }: Pick<RefundStatus, 'refundState'>): number =>
  state > S.failed && state !== S.refunded && state !== S.cancelled ? S.failed : state
export const returnMethodOf = ({ refundMethod }: RefundStatus) => Number(refundMethod ?? METHOD_NOT_CHOSEN)

/** Returns the results of all rows that apply to an after-sales request, in table order. */
export function matchingResults<Result>(refund: RefundStatus, table: RefundCase<Result>[]): Result[] {
  const [requestType, state, returnMethod] = [refund.refundType, refundStateOf(refund), returnMethodOf(refund)]
  // `ANY` defaults to the value of the request, so that it always matches.
  const matches = ([requestTypes = [requestType], states, returnMethods = [returnMethod]]: RefundCase<Result>) =>
    requestTypes.includes(requestType) && states.includes(state) && returnMethods.includes(returnMethod)
  return table.filter(matches).map(([, , , result]) => result)
}
