import { PurchaseRequestState } from '../../src/types/purchaseRequests'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

/** A user's request that the operator buys a catalogue version for them. Unrelated to HTTP requests. */
export interface StoredPurchaseRequest {
  userId: number
  state: PurchaseRequestState
  isReject?: 1
  versionId: number
  quantity: number
  /** Price that the user wants to pay, in cents. */
  idealPrice: number
  /** Service fee in cents, once the operator has responded. */
  fee?: number
  guestBook: string
  remarks?: string
  name: string
  phone: string
  address: string
  orderId?: number
  /** Type of the last notice about this request that the user has seen; one of `noticeTypes`. */
  seenNoticeType?: number
}

const { sent, toPay, completed, refused, answered, cancelled } = PurchaseRequestState
/** The states listed in each tab of the user's requests. A tab is identified by one of them. */
const tabs: Record<number, number[]> = {
  [sent]: [sent],
  [answered]: [refused, answered],
  [toPay]: [toPay],
  [completed]: [completed, cancelled],
}
/** Notice type of each state, for the badges on the tabs. */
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
    const request = this.get(id)
    if (request.userId !== userId) throw new ApiError('该代购申请不存在')
    return request
  }
  change = (id: number, fields: Partial<StoredPurchaseRequest>) => this.put(id, { ...this.get(id), ...fields })

  private unseenRequests = (userId: number) =>
    this.all().filter(
      ({ userId: ownerId, state, seenNoticeType }) =>
        ownerId === userId && noticeTypes[state] && noticeTypes[state] !== seenNoticeType,
    )
  countUnseen(userId: number): Record<number, number> {
    const kinds = this.unseenRequests(userId).map(({ state }) => noticeTypes[state]!)
    return Object.fromEntries(kinds.map((kind) => [kind, kinds.filter((it) => it === kind).length]))
  }
  markSeen(userId: number, kinds: number[]) {
    for (const { id, state } of this.unseenRequests(userId))
      if (kinds.includes(noticeTypes[state]!)) this.change(id, { seenNoticeType: noticeTypes[state] })
  }
}
