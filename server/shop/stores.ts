import { type Merchant, StoreType } from '../../src/types/shop'

/** A store; `area` is the code of its district. */
export interface Store extends Merchant {
  id: number
  area: string
}

const METRES_PER_DEGREE = 111_195

/** Distance in metres as the crow flies; undefined if the store has no coordinates. */
function distanceTo(store: Merchant, lat: number, lng: number): number | undefined {
  if (store.lat === undefined || store.lng === undefined) return undefined
  const latDegrees = store.lat - lat
  // Degrees of longitude get shorter towards the poles.
  const lngDegrees = (store.lng - lng) * Math.cos((lat * Math.PI) / 180)
  return Math.round(Math.hypot(latDegrees, lngDegrees) * METRES_PER_DEGREE)
}

export class Stores {
  private readonly lastUsedStoreIdByUser = new Map<number, number>()

  constructor(readonly all: Store[]) {}

  byId = (id: number) => this.all.find((it) => it.id === id)
  platformDefault = () => this.all.find(({ isDefault }) => isDefault === 1)!
  lastUsedBy = (userId: number) => this.byId(this.lastUsedStoreIdByUser.get(userId) ?? 0)

  setLastUsed(userId: number, storeId: number) {
    this.lastUsedStoreIdByUser.set(userId, storeId)
  }

  /**
   * Sorts stores, by default those in business, by their distance from a position, and adds the distance to them.
   * Stores without coordinates come last. Without a position, returns the stores unchanged.
   */
  sortByDistance(lat: number, lng: number, stores = this.all.filter(({ isBusiness }) => isBusiness)): Store[] {
    if (!lat || !lng) return stores
    return stores
      .map((store) => ({ store, metres: distanceTo(store, lat, lng) }))
      .sort((a, b) => (a.metres ?? Number.MAX_VALUE) - (b.metres ?? Number.MAX_VALUE))
      .map(({ store, metres }) =>
        metres === undefined ? store : { ...store, mDistance: metres, range: metres / 1000 },
      )
  }

  /** Sets the type `lastOrder` on the store where the user last ordered. */
  withLastOrder = (userId: number | undefined, stores: Store[]) =>
    stores.map((store) =>
      userId && this.lastUsedStoreIdByUser.get(userId) === store.id ? { ...store, type: StoreType.lastOrder } : store,
    )
}
