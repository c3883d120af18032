import { dateText } from '../time'

/** Who has a level, and until when. */
export interface Membership {
  level: number
  expireTime: string
}

const timeOf = ({ expireTime }: Membership) => new Date(expireTime.replace(' ', 'T'))
const isRunning = (membership: Membership) => timeOf(membership).getTime() > Date.now()

export class Members {
  private readonly held: Map<number, Membership>
  constructor(held: [user: number, Membership][]) {
    this.held = new Map(held)
  }

  /** What somebody has bought last, run out or not. */
  of = (user: number) => this.held.get(user)
  running(user: number): Membership | undefined {
    const membership = this.of(user)
    return membership && isRunning(membership) ? membership : undefined
  }

  /** Renewing the running level adds to its days; another one begins today. */
  extend(user: number, level: number, days: number) {
    const running = this.running(user)
    const end = running?.level === level ? timeOf(running) : new Date()
    end.setDate(end.getDate() + days)
    this.held.set(user, { level, expireTime: `${dateText(end)} 23:59:59` })
  }
}
