import { PurchaseRequestState } from '../../src/types/purchaseRequests'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

/** A user's wish that the operator buys a catalogue version for them. Not an HTTP request. */
export interface StoredPurchaseRequest {
  userId: number
  state: PurchaseRequestState
  /** The user has rejected the operator's reply. */
  isReject?: 1
  versionId: number
  quantity: number
  /** Total price that the user wants to pay for all copies, in cents. */
  idealPrice: number
  /** Service fee in cents, once the operator has replied. */
  fee?: number
  /** The user's note. */
  guestBook: string
  /** The operator's reply. */
  remarks?: string
  name: string
  phone: string
  address: string
  orderId?: number
  /** Type of the last notice about this request that the user has seen; one of `noticeTypes`. */
  seenNoticeType?: number
}

const { sent, toPay, completed, refused, answered, cancelled } = PurchaseRequestState
/** States shown in each tab of the user's list. A tab's id is one of its states. */
const tabs: Record<number, number[]> = {
  [sent]: [sent],
  [answered]: [refused, answered],
  [toPay]: [toPay],
  [completed]: [completed, cancelled],
}
/** Types of the notices about each state. */
const noticeTypes: Partial<Record<number, number>> = { [refused]: 22, [answered]: 22, [toPay]: 23, [completed]: 24 }

export class PurchaseRequests extends Table<StoredPurchaseRequest> {
  constructor() {
    super('该代购申请不存在')
  }

  /** The user's purchase requests in a tab, newest first. */
  inTab = (userId: number, tab: number) =>
    this.all()
      .filter((it) => it.userId === userId && (tabs[tab] ?? []).includes(it.state))
      .reverse()
  getOwn(userId: number, id: number): Row<StoredPurchaseRequest> {
    const purchaseRequest = this.get(id)
    if (purchaseRequest.userId !== userId) throw new ApiError('该代购申请不存在')
    return purchaseRequest
  }
  change = (id: number, fields: Partial<StoredPurchaseRequest>) => this.put(id, { ...this.get(id), ...fields })

  private unseenRequests = (userId: number) =>
    this.all().filter(
      ({ userId: ownerId, state, seenNoticeType }) =>
        ownerId === userId && noticeTypes[state] && noticeTypes[state] !== seenNoticeType,
    )
  /** Number of the user's unseen notices by notice type. */
  countUnseen(userId: number): Record<number, number> {
    const types = this.unseenRequests(userId).map(({ state }) => noticeTypes[state]!)
    return Object.fromEntries(types.map((type) => [type, types.filter((it) => it === type).length]))
  }
  markSeen(userId: number, types: number[]) {
    for (const { id, state } of this.unseenRequests(userId))
      if (types.includes(noticeTypes[state]!)) this.change(id, { seenNoticeType: noticeTypes[state] })
  }
}
