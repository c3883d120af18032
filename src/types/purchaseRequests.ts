/** Records that the operator buys for a user. */
import type { Flag, Id, Money } from './account'
import type { RecordEntry } from './catalogue'

/** Sent; agreed and to be paid; done; refused and answered by the operator; cancelled. */
export const RequestState = { sent: 0, toPay: 1, done: 2, refused: 3, answered: 4, cancelled: 5 } as const
export type RequestState = (typeof RequestState)[keyof typeof RequestState]

export interface PurchaseRequest {
  id: Id
  state: RequestState
  /** The user has refused the operator's answer. */
  isReject?: Flag
  /** The version that is wanted. */
  recordLibrary?: RecordEntry
  quantity: number | string
  /** What the user is ready to pay for all of it. The fee comes on top. */
  idealPrice: Money
  /** The user's note, and the operator's. */
  guestBook?: string
  remarks?: string
  name?: string
  phone?: string
  address?: string
  /** The operator's fee. */
  purchaseOnBehalf?: Money
  /** The order by which it is paid. */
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
/** What the user says to the operator's answer. */
export type PurchaseChange =
  | { id: Id; state: typeof RequestState.toPay | typeof RequestState.cancelled }
  | { id: Id; isReject: 1 }

/** What the list offers to the page that it opens. */
export interface RequestHolder {
  currentItem: PurchaseRequest | undefined
}
