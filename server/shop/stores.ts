import { type Merchant, StoreType } from '../../src/types/shop'

/** A store; `area` is the code of its district. */
export interface Store extends Merchant {
  id: number
  area: string
}

const METRES_PER_DEGREE = 111_195
/** Sort value that moves stores without coordinates to the end. */
const WITHOUT_DISTANCE = Number.MAX_VALUE

/**
 * Distance in metres as the crow flies. The cosine accounts for degrees of longitude getting shorter towards the poles.
 */
function distance(lat: number, lng: number, store: Merchant): number | undefined {
  if (store.lat === undefined || store.lng === undefined) return undefined
  const [south, east] = [store.lat - lat, (store.lng - lng) * Math.cos((lat * Math.PI) / 180)]
  return Math.round(Math.hypot(south, east) * METRES_PER_DEGREE)
}

export class Stores {
  /** Id of the store of each user's last order. */
  private readonly lastUsedStoreIds = new Map<number, number>()

  constructor(readonly all: Store[]) {}

  byId = (id: number) => this.all.find((it) => it.id === id)
  platformDefault = () => this.all.find(({ isDefault }) => isDefault === 1)!
  lastUsedBy = (userId: number) => this.byId(this.lastUsedStoreIds.get(userId) ?? 0)

  setLastUsed(userId: number, store: number) {
    this.lastUsedStoreIds.set(userId, store)
  }

  /**
   * Sorts stores by their distance from a position; `from` defaults to the stores in business. Without a position, the
   * order stays as it is. Stores without coordinates come last and have no distance.
   */
  sortByDistance(lat: number, lng: number, from = this.all.filter(({ isBusiness }) => isBusiness)): Store[] {
    if (!lat || !lng) return from
    return from
      .map((store) => ({ store, metres: distance(lat, lng, store) }))
      .sort((a, b) => (a.metres ?? WITHOUT_DISTANCE) - (b.metres ?? WITHOUT_DISTANCE))
      .map(({ store, metres }) =>
        metres === undefined ? store : { ...store, mDistance: metres, range: metres / 1000 },
      )
  }

  /** Sets the type of the store where the user last ordered to `lastOrder`. */
  withLastOrder = (userId: number | undefined, stores: Store[]) =>
    stores.map((store) =>
      userId && this.lastUsedStoreIds.get(userId) === store.id ? { ...store, type: StoreType.lastOrder } : store,
    )
}
