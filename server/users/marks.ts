/**
 * Stores which users have liked, followed, collected or otherwise marked which items. The `kind` of a mark is a code
 * from the app (`behavior/type`, such as "1/11"; for shelves a `ShelfKind`) or a constant such as `LIKED_POST`.
 */
export class Marks {
  /** User ids in the order of their marks. The keys are "kind targetId". */
  private readonly usersByMark: Map<string, ReadonlySet<number>>

  constructor(original?: Marks) {
    this.usersByMark = new Map(original?.usersByMark)
  }

  has = (kind: string, targetId: number, user?: number) =>
    user !== undefined && (this.usersByMark.get(`${kind} ${targetId}`)?.has(user) ?? false)
  usersOf = (kind: string, targetId: number) => [...(this.usersByMark.get(`${kind} ${targetId}`) ?? [])]
  /** Ids of all items that a user has given this kind of mark, latest first. */
  markedBy(kind: string, user: number): number[] {
    const marks = [...this.usersByMark].filter(([key, users]) => key.startsWith(`${kind} `) && users.has(user))
    return marks.map(([key]) => Number(key.slice(kind.length + 1))).reverse()
  }
  count = (kind: string, targetId: number) => this.usersByMark.get(`${kind} ${targetId}`)?.size ?? 0

  set(kind: string, targetId: number, users: number[]) {
    this.usersByMark.set(`${kind} ${targetId}`, new Set(users))
  }
  add(kind: string, targetId: number, user: number) {
    const users = this.usersOf(kind, targetId)
    // Deleting the key first moves it to the end of the map. `markedBy` relies on this order.
    this.usersByMark.delete(`${kind} ${targetId}`)
    this.set(kind, targetId, [...users, user])
  }
  remove(kind: string, targetId: number, user: number) {
    this.set(
      kind,
      targetId,
      this.usersOf(kind, targetId).filter((it) => it !== user),
    )
  }
  toggle(kind: string, targetId: number, user: number) {
    if (this.has(kind, targetId, user)) this.remove(kind, targetId, user)
    else this.add(kind, targetId, user)
  }
}
