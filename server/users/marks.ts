/**
 * Who has marked what: each kind of mark on each thing is a set of users, so counts and toggles can't disagree.
 * Behaviours (follow, like, read, accept) and interactions with entries (have, want) keep one each.
 */
export class Marks {
  private readonly users: Map<string, ReadonlySet<number>>

  constructor(from?: Marks) {
    this.users = new Map(from?.users)
  }

  has = (kind: string, thing: number, user?: number) =>
    user !== undefined && (this.users.get(`${kind} ${thing}`)?.has(user) ?? false)
  of = (kind: string, thing: number) => [...(this.users.get(`${kind} ${thing}`) ?? [])]
  count = (kind: string, thing: number) => this.users.get(`${kind} ${thing}`)?.size ?? 0

  set(kind: string, thing: number, users: number[]) {
    this.users.set(`${kind} ${thing}`, new Set(users))
  }
  add(kind: string, thing: number, user: number) {
    this.set(kind, thing, [...this.of(kind, thing), user])
  }
  remove(kind: string, thing: number, user: number) {
    this.set(
      kind,
      thing,
      this.of(kind, thing).filter((it) => it !== user),
    )
  }
  toggle(kind: string, thing: number, user: number) {
    if (this.has(kind, thing, user)) this.remove(kind, thing, user)
    else this.add(kind, thing, user)
  }
}
