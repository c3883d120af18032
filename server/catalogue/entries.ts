import type { Id } from '../../src/types/account'
import { Refusal } from '../refusal'

/** What a review knows of an entry, whatever its kind. */
export interface Reviewed {
  id: number
  state: number
  failedMsg?: string
  /** Who entered it, and who proposed the last change. */
  userId?: Id
  updator?: Id
}

/**
 * The entries of one kind by their number, and what users want to change in those that are in the catalogue. A proposal is
 * the entry as it would be, with a state of its own; until it is accepted the entry stays as it is. Changes put a new entry
 * in the place of the old one, so copies share them.
 */
export class Entries<Entry extends Reviewed> extends Map<number, Readonly<Entry>> {
  /** The latest of each user for each entry, the newest first. */
  proposals: readonly Readonly<Entry>[]
  /** Hears of each step of a proposal; without one, it has been withdrawn. */
  onProposal?: (id: number, user: Id, proposal?: Entry) => void

  /** `missing` is what users are told about an entry that isn't there. */
  constructor(
    readonly states: Record<'waiting' | 'accepted' | 'refused', number>,
    private readonly missing: string,
    from?: Entries<Entry>,
  ) {
    super(from)
    this.proposals = from?.proposals ?? []
  }

  nextId = () => Math.max(0, ...this.keys()) + 1

  entry(id: number): Entry {
    const entry = this.get(id)
    if (!entry) throw new Refusal(this.missing)
    return entry
  }

  isAccepted = ({ state }: Pick<Entry, 'state'>) => state === this.states.accepted

  /** New and refused entries are their authors' matter. While a change to an entry is reviewed, it says so here only. */
  shown(id: number, user?: Id): Entry {
    const entry = this.entry(id)
    if (!this.isAccepted(entry) && entry.userId !== user) throw new Refusal(this.missing)
    const proposal = this.waitingFor(id)
    return proposal ? { ...entry, state: proposal.state, updator: proposal.updator } : entry
  }

  waitingFor = (id: number) => this.proposals.find((it) => it.id === id && it.state === this.states.waiting)
  proposalsOf = (user: Id) => this.proposals.filter(({ updator }) => updator === user)

  /** Takes in a new entry, or a changed one: an accepted entry changes only once the review has agreed. */
  submit(changed: Entry) {
    const known = this.get(changed.id)
    const waiting = { ...changed, state: this.states.waiting, failedMsg: undefined }
    if (known && this.isAccepted(known)) this.propose(waiting)
    else this.set(changed.id, waiting)
  }

  /** Decides about what waits, a proposal or the entry itself. `fault` says why something can't be accepted. */
  review(id: number, fault: (entry: Entry) => string | undefined) {
    const proposal = this.waitingFor(id)
    const entry = proposal ?? this.get(id)
    if (entry?.state !== this.states.waiting) return
    const failedMsg = fault(entry)
    const decided = { ...entry, state: failedMsg ? this.states.refused : this.states.accepted, failedMsg }
    if (proposal) this.propose(decided)
    if (!proposal || !failedMsg) this.set(id, decided)
  }

  propose(changed: Entry) {
    this.withdraw(changed.id, changed.updator)
    this.proposals = [changed, ...this.proposals]
    this.onProposal?.(changed.id, changed.updator ?? 0, changed)
  }
  withdraw(id: number, user: Id = 0) {
    this.proposals = this.proposals.filter((it) => it.id !== id || it.updator !== user)
    this.onProposal?.(id, user)
  }
}
