import type { Id } from '../../src/types/account'
import { ApiError } from '../apiError'

/** Review fields that all kinds of entries have. */
export interface ReviewedEntry {
  id: number
  state: number
  failedMsg?: string
  /** `userId` is the author; `updator` proposed the latest change. */
  userId?: Id
  updator?: Id
}

/**
 * Catalogue entries of one kind by id, with the proposed changes to accepted ones. A proposal is a full copy of the
 * entry with its own review state; the entry itself changes only when the proposal is accepted. Entries are replaced,
 * never modified, so copies of the catalogue can share them.
 */
export class Entries<Entry extends ReviewedEntry> extends Map<number, Readonly<Entry>> {
  /** The latest proposal of each user for each entry, newest first. */
  proposals: readonly Readonly<Entry>[]
  /** Called with a new or reviewed `proposal`, and without it when a user's proposal is withdrawn or being replaced. */
  onProposalChange?: (entryId: number, userId: Id, proposal?: Entry) => void

  constructor(
    readonly states: Record<'waiting' | 'accepted' | 'refused', number>,
    private readonly notFoundMessage: string,
    original?: Entries<Entry>,
  ) {
    super(original)
    this.proposals = original?.proposals ?? []
  }

  nextId = () => Math.max(0, ...this.keys()) + 1

  /** Unlike `get`, throws if there is no entry with this id. */
  getExisting(id: number): Entry {
    const entry = this.get(id)
    if (!entry) throw new ApiError(this.notFoundMessage)
    return entry
  }

  isAccepted = ({ state }: Pick<Entry, 'state'>) => state === this.states.accepted

  /**
   * Returns an entry, with the state of its pending proposal if there is one. Entries that were never accepted are
   * visible only to their author.
   */
  getVisible(id: number, userId?: Id): Entry {
    const entry = this.getExisting(id)
    if (!this.isAccepted(entry) && entry.userId !== userId) throw new ApiError(this.notFoundMessage)
    const proposal = this.pendingProposal(id)
    return proposal ? { ...entry, state: proposal.state, updator: proposal.updator } : entry
  }

  pendingProposal = (id: number) => this.proposals.find((it) => it.id === id && it.state === this.states.waiting)
  proposalsOf = (userId: Id) => this.proposals.filter(({ updator }) => updator === userId)

  /** Submits a new or changed entry for review. Changes to an accepted entry become a proposal. */
  submit(changed: Entry) {
    const existing = this.get(changed.id)
    const waiting = { ...changed, state: this.states.waiting, failedMsg: undefined }
    if (existing && this.isAccepted(existing)) this.propose(waiting)
    else this.set(changed.id, waiting)
  }

  /**
   * Accepts or rejects the pending proposal or, if there is none, the new entry. Does nothing if neither is pending.
   */
  review(id: number, findRejectionReason: (entry: Entry) => string | undefined) {
    const proposal = this.pendingProposal(id)
    const entry = proposal ?? this.get(id)
    if (entry?.state !== this.states.waiting) return
    const failedMsg = findRejectionReason(entry)
    const reviewed = { ...entry, state: failedMsg ? this.states.refused : this.states.accepted, failedMsg }
    if (proposal) this.propose(reviewed)
    if (!proposal || !failedMsg) this.set(id, reviewed)
  }

  propose(changed: Entry) {
    this.withdraw(changed.id, changed.updator)
    this.proposals = [changed, ...this.proposals]
    this.onProposalChange?.(changed.id, changed.updator ?? 0, changed)
  }
  withdraw(id: number, userId: Id = 0) {
    this.proposals = this.proposals.filter((it) => it.id !== id || it.updator !== userId)
    this.onProposalChange?.(id, userId)
  }
}
