/** Seeded pseudo-random generator, so that the sample data is the same after every start. */
export class Dice {
  private state: number

  /** Derives the initial state from the seed (FNV-1a hash). */
  constructor(seed: string | number) {
    let hash = 2166136261
    for (const character of String(seed)) hash = Math.imul(hash ^ character.codePointAt(0)!, 16777619)
    this.state = hash
  }

  /** Random number from 0 (inclusive) to 1 (exclusive), generated with Mulberry32. */
  next(): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
  /** Random integer from `low` to `high`, both inclusive. */
  integer(low: number, high: number): number {
    return low + Math.floor(this.next() * (high - low + 1))
  }
  /** Returns true with the given probability in percent. */
  withProbability(percent: number): boolean {
    return this.next() * 100 < percent
  }
  pick<Item>(list: readonly Item[]): Item {
    return list[Math.floor(this.next() * list.length)]!
  }
  /** Picks `count` different items in random order, or all if the list is shorter. */
  pickMany<Item>(list: readonly Item[], count: number): Item[] {
    const rest = [...list]
    return Array.from(
      { length: Math.min(count, rest.length) },
      () => rest.splice(Math.floor(this.next() * rest.length), 1)[0]!,
    )
  }
}
