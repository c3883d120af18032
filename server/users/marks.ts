/**
 * Stores which users have liked, followed, collected or otherwise marked which items. The `kind` of a mark is a code
 * from the app (`behavior/type`, such as "1/11"; for shelves a `ShelfKind`) or a constant such as `LIKED_POST`.
 */
export class Marks {
  /** User ids in the order of their marks. The keys are "kind targetId". */
  private readonly userIdsByMark: Map<string, ReadonlySet<number>>

  constructor(original?: Marks) {
    this.userIdsByMark = new Map(original?.userIdsByMark)
  }

  has = (kind: string, targetId: number, userId?: number) =>
    userId !== undefined && (this.userIdsByMark.get(`${kind} ${targetId}`)?.has(userId) ?? false)
  userIdsOf = (kind: string, targetId: number) => [...(this.userIdsByMark.get(`${kind} ${targetId}`) ?? [])]
  /** Ids of all items that a user has given this kind of mark, latest first. */
  markedBy(kind: string, userId: number): number[] {
    const marks = [...this.userIdsByMark].filter(([key, userIds]) => key.startsWith(`${kind} `) && userIds.has(userId))
    return marks.map(([key]) => Number(key.slice(kind.length + 1))).reverse()
  }
  count = (kind: string, targetId: number) => this.userIdsByMark.get(`${kind} ${targetId}`)?.size ?? 0

  set(kind: string, targetId: number, userIds: number[]) {
    this.userIdsByMark.set(`${kind} ${targetId}`, new Set(userIds))
  }
  add(kind: string, targetId: number, userId: number) {
    const userIds = this.userIdsOf(kind, targetId)
    // Deleting the key first moves it to the end of the map. `markedBy` relies on this order.
    this.userIdsByMark.delete(`${kind} ${targetId}`)
    this.set(kind, targetId, [...userIds, userId])
  }
  remove(kind: string, targetId: number, userId: number) {
    this.set(
      kind,
      targetId,
      this.userIdsOf(kind, targetId).filter((it) => it !== userId),
    )
  }
  toggle(kind: string, targetId: number, userId: number) {
    if (this.has(kind, targetId, userId)) this.remove(kind, targetId, userId)
    else this.add(kind, targetId, userId)
  }
}
