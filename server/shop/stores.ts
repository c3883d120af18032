import { type Merchant, StoreType } from '../../src/types/shop'

/** A store with the code of its district. */
export interface Store extends Merchant {
  id: number
  area: string
}

const METRES_PER_DEGREE = 111_195

/** Metres on the straight line; a degree of longitude is shorter than one of latitude. */
function distance(lat: number, lng: number, store: Merchant): number {
  const [south, east] = [(store.lat ?? 90) - lat, ((store.lng ?? 180) - lng) * Math.cos((lat * Math.PI) / 180)]
  return Math.round(Math.hypot(south, east) * METRES_PER_DEGREE)
}

export class Stores {
  /** The store of each user's last order. */
  private readonly lastUsed = new Map<number, number>()

  constructor(readonly all: Store[]) {}

  byId = (id: number) => this.all.find((it) => it.id === id)
  platformDefault = () => this.all.find(({ isDefault }) => isDefault === 1)!
  lastUsedBy = (user: number) => this.byId(this.lastUsed.get(user) ?? 0)

  use(user: number, store: number) {
    this.lastUsed.set(user, store)
  }

  /** Those that are open, the nearest first; without a position in their own order. */
  nearest(lat: number, lng: number, from = this.all.filter(({ isBusiness }) => isBusiness)): Store[] {
    if (!lat || !lng) return from
    const measured = from.map((store) => ({ ...store, mDistance: distance(lat, lng, store) }))
    return measured
      .map((store) => ({ ...store, range: store.mDistance / 1000 }))
      .sort((a, b) => a.mDistance - b.mDistance)
  }

  /** Stores as a user sees them: the one of the last order says so. */
  named = (user: number | undefined, stores: Store[]) =>
    stores.map((store) =>
      user && this.lastUsed.get(user) === store.id ? { ...store, type: StoreType.lastOrder } : store,
    )
}
