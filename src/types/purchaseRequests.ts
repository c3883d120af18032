/** Purchase requests: users ask the operator to buy a record for them. The service is called purchase on behalf. */
import type { Flag, Id, Money } from './account'
import type { RecordEntry } from './catalogue'

export const PurchaseRequestState = {
  sent: 0,
  /** The user has accepted the operator's reply, and has to pay. */
  toPay: 1,
  completed: 2,
  /** By the operator. */
  refused: 3,
  /** By the operator. */
  answered: 4,
  /** By the user. */
  cancelled: 5,
} as const
export type PurchaseRequestState = (typeof PurchaseRequestState)[keyof typeof PurchaseRequestState]

export interface PurchaseRequest {
  id: Id
  state: PurchaseRequestState
  /** 1: the user has rejected the operator's reply. */
  isReject?: Flag
  /** Requested version. */
  recordLibrary?: RecordEntry
  quantity: number | string
  /** Total price that the user is willing to pay, without the service fee. */
  idealPrice: Money
  /** Note by the user. */
  guestBook?: string
  /** Reply of the operator. */
  remarks?: string
  name?: string
  phone?: string
  address?: string
  /** Service fee. */
  purchaseOnBehalf?: Money
  /** Id of the order that pays for the request. */
  orderId?: Id
  /** That order. `discountMoney` is the part of the service fee that a coupon has waived. */
  orderDTO?: { createDate?: string; orderState?: number; discountMoney?: Money }
}

/** Purchase request as the user sends it: a new one or, with `id`, a change to an existing one. */
export type PurchaseDraft = {
  recordLibraryDTO: { id: Id }
  recordLibraryPurchaseDTO: Pick<
    PurchaseRequest,
    'quantity' | 'idealPrice' | 'name' | 'phone' | 'address' | 'guestBook'
  > & {
    id?: Id
  }
}
/** The user accepts or rejects the operator's reply, or cancels the purchase request. */
export type PurchaseChange =
  | { id: Id; state: typeof PurchaseRequestState.toPay | typeof PurchaseRequestState.cancelled }
  | { id: Id; isReject: 1 }

/** Field that the list of purchase requests exposes with `defineExpose` to the page of a single purchase request. */
export interface PurchaseRequestHolder {
  currentItem: PurchaseRequest | undefined
}
