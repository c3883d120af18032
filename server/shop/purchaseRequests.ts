import { RequestState } from '../../src/types/purchaseRequests'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

export interface StoredRequest {
  userId: number
  state: RequestState
  isReject?: 1
  version: number
  quantity: number
  /** In cents, like `fee`. */
  idealPrice: number
  fee?: number
  guestBook: string
  remarks?: string
  name: string
  phone: string
  address: string
  orderId?: number
  /** Type of the last notice that the user has seen. */
  seen?: number
}

const { sent, toPay, done, refused, answered, cancelled } = RequestState
/** The states listed in each tab. */
const tabs: Record<number, number[]> = {
  [sent]: [sent],
  [answered]: [refused, answered],
  [toPay]: [toPay],
  [done]: [done, cancelled],
}
/** Notice type of each state, for the badges on the tabs. */
const notices: Partial<Record<number, number>> = { [refused]: 22, [answered]: 22, [toPay]: 23, [done]: 24 }

export class PurchaseRequests extends Table<StoredRequest> {
  constructor() {
    super('该代购申请不存在')
  }

  /** Newest first. */
  in = (user: number, tab: number) =>
    this.all()
      .filter(({ userId, state }) => userId === user && (tabs[tab] ?? []).includes(state))
      .reverse()
  own(user: number, id: number): Row<StoredRequest> {
    const found = this.get(id)
    if (found.userId !== user) throw new ApiError('该代购申请不存在')
    return found
  }
  change = (id: number, fields: Partial<StoredRequest>) => this.put(id, { ...this.get(id), ...fields })

  private unseen = (user: number) =>
    this.all().filter(({ userId, state, seen }) => userId === user && notices[state] && notices[state] !== seen)
  news(user: number): Record<number, number> {
    const kinds = this.unseen(user).map(({ state }) => notices[state]!)
    return Object.fromEntries(kinds.map((kind) => [kind, kinds.filter((it) => it === kind).length]))
  }
  see(user: number, kinds: number[]) {
    for (const { id, state } of this.unseen(user))
      if (kinds.includes(notices[state]!)) this.change(id, { seen: notices[state] })
  }
}
