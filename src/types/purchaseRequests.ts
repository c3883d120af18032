/** Purchase on behalf: records that the operator buys for a user. */
import type { Flag, Id, Money } from './account'
import type { RecordEntry } from './catalogue'

/** `refused` and `answered` are responses of the operator; `cancelled` is set by the user. */
export const PurchaseRequestState = { sent: 0, toPay: 1, completed: 2, refused: 3, answered: 4, cancelled: 5 } as const
export type PurchaseRequestState = (typeof PurchaseRequestState)[keyof typeof PurchaseRequestState]

export interface PurchaseRequest {
  id: Id
  state: PurchaseRequestState
  /** 1: the user has rejected the operator's response. */
  isReject?: Flag
  /** Requested version. */
  recordLibrary?: RecordEntry
  quantity: number | string
  /** Total price that the user is willing to pay, without the service fee. */
  idealPrice: Money
  /** Notes by the user (`guestBook`) and the operator (`remarks`). */
  guestBook?: string
  remarks?: string
  name?: string
  phone?: string
  address?: string
  /** Service fee. */
  purchaseOnBehalf?: Money
  /** Id of the order that pays for the request. */
  orderId?: Id
  orderDTO?: { createDate?: string; orderState?: number; discountMoney?: Money }
}

export type PurchaseDraft = {
  recordLibraryDTO: { id: Id }
  recordLibraryPurchaseDTO: Pick<
    PurchaseRequest,
    'quantity' | 'idealPrice' | 'name' | 'phone' | 'address' | 'guestBook'
  > & {
    id?: Id
  }
}
/** The user's reaction to the operator's response. */
export type PurchaseChange =
  | { id: Id; state: typeof PurchaseRequestState.toPay | typeof PurchaseRequestState.cancelled }
  | { id: Id; isReject: 1 }

/** Field that the list exposes to the page it opens. */
export interface PurchaseRequestHolder {
  currentItem: PurchaseRequest | undefined
}
