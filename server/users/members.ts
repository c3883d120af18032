import { dateText } from '../time'

/** `level` is the id of a `MemberLevel`. */
export interface Membership {
  level: number
  expireTime: string
}

const timeOf = ({ expireTime }: Membership) => new Date(expireTime.replace(' ', 'T'))
const isRunning = (membership: Membership) => timeOf(membership).getTime() > Date.now()

export class Members {
  private readonly memberships: Map<number, Membership>
  constructor(memberships: [user: number, Membership][]) {
    this.memberships = new Map(memberships)
  }

  /** The user's latest membership, even if it has expired. */
  of = (user: number) => this.memberships.get(user)
  findActive(user: number): Membership | undefined {
    const membership = this.of(user)
    return membership && isRunning(membership) ? membership : undefined
  }

  /** Renewing the current level extends it; a different level starts today. */
  extend(user: number, level: number, days: number) {
    const currentMembership = this.findActive(user)
    const end = currentMembership?.level === level ? timeOf(currentMembership) : new Date()
    end.setDate(end.getDate() + days)
    this.memberships.set(user, { level, expireTime: `${dateText(end)} 23:59:59` })
  }
}
