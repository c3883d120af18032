import type { Merchant } from '../../src/types/shop'

export class Stores {
  /** The store of each user's last order. */
  private readonly lastUsed = new Map<number, number>()

  constructor(readonly all: Merchant[]) {}

  byId = (id: number) => this.all.find((it) => it.id === id)
  platformDefault = () => this.all.find(({ isDefault }) => isDefault === 1)!
  lastUsedBy = (user: number) => this.byId(this.lastUsed.get(user) ?? 0)

  use(user: number, store: number) {
    this.lastUsed.set(user, store)
  }

  /** Those that are open, the nearest first; without a position in their own order. */
  nearest(lat: number, lng: number): Merchant[] {
    const open = this.all.filter(({ isBusiness }) => isBusiness)
    if (!lat || !lng) return open
    // A degree of longitude is shorter than one of latitude; for an order by distance this is exact enough.
    const distance = (store: Merchant) => Math.hypot((store.lat ?? 90) - lat, ((store.lng ?? 180) - lng) * Math.cos((lat * Math.PI) / 180))
    return open.sort((a, b) => distance(a) - distance(b))
  }
}
