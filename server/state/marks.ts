/**
 * Who has marked what: each kind of mark on each thing is a set of users, so counts and toggles can't disagree.
 * Behaviours (follow, like, read, accept) and interactions with entries (have, want) keep one each.
 */
export class Marks {
  private readonly users = new Map<string, Set<number>>()

  has = (kind: string, thing: number, user?: number) =>
    user !== undefined && (this.users.get(`${kind} ${thing}`)?.has(user) ?? false)
  count = (kind: string, thing: number) => this.users.get(`${kind} ${thing}`)?.size ?? 0

  set(kind: string, thing: number, users: number[]) {
    this.users.set(`${kind} ${thing}`, new Set(users))
  }
  toggle(kind: string, thing: number, user: number) {
    const marked = this.users.get(`${kind} ${thing}`) ?? new Set()
    if (!marked.delete(user)) marked.add(user)
    this.users.set(`${kind} ${thing}`, marked)
  }
}
