/**
 * Stores who has liked, followed, collected or otherwise marked what. There is one set of users for each kind of mark
 * and item, so counts always match.
 * Kinds are codes of the app (`behavior/type`; "6" and "7" for having and wanting a record) or constants such as
 * `LIKED_POST`.
 */
export class Marks {
  private readonly users: Map<string, ReadonlySet<number>>

  constructor(from?: Marks) {
    this.users = new Map(from?.users)
  }

  has = (kind: string, thing: number, user?: number) =>
    user !== undefined && (this.users.get(`${kind} ${thing}`)?.has(user) ?? false)
  of = (kind: string, thing: number) => [...(this.users.get(`${kind} ${thing}`) ?? [])]
  /** Ids of everything that a user has marked, latest first. */
  marked(kind: string, user: number): number[] {
    const marks = [...this.users].filter(([key, users]) => key.startsWith(`${kind} `) && users.has(user))
    return marks.map(([key]) => Number(key.slice(kind.length + 1))).reverse()
  }
  count = (kind: string, thing: number) => this.users.get(`${kind} ${thing}`)?.size ?? 0

  set(kind: string, thing: number, users: number[]) {
    this.users.set(`${kind} ${thing}`, new Set(users))
  }
  add(kind: string, thing: number, user: number) {
    const users = this.of(kind, thing)
    // Deleting the key moves the item to the end, by which `marked` sorts.
    this.users.delete(`${kind} ${thing}`)
    this.set(kind, thing, [...users, user])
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
