/** Dice that fall the same way for the same seed: the samples look alike after every start. */
export class Dice {
  private state: number

  constructor(seed: string | number) {
    let hash = 2166136261
    for (const sign of String(seed)) hash = Math.imul(hash ^ sign.codePointAt(0)!, 16777619)
    this.state = hash
  }

  /** From 0 up to but without 1. */
  next(): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
  /** A whole number; both ends may come. */
  whole(low: number, high: number): number {
    return low + Math.floor(this.next() * (high - low + 1))
  }
  /** True in so many of a hundred cases. */
  happens(percent: number): boolean {
    return this.next() * 100 < percent
  }
  of<Item>(list: readonly Item[]): Item {
    return list[Math.floor(this.next() * list.length)]!
  }
  /** This many different items, in a new order. */
  some<Item>(list: readonly Item[], count: number): Item[] {
    const rest = [...list]
    return Array.from(
      { length: Math.min(count, rest.length) },
      () => rest.splice(Math.floor(this.next() * rest.length), 1)[0]!,
    )
  }
}
