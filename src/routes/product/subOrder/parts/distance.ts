import type { Address } from '@/types/checkout'
import type { Merchant } from '@/types/shop'
import { calculateDistance } from '@/utils/qqmap'

/**
 * Returns the straight-line distance from a store to an address. If the map service fails, shows an error message and
 * returns undefined.
 */
export async function fetchDistanceInMetres(address: Address, store?: Merchant): Promise<number | undefined> {
  const [from, to] = [store, address].map((place) => ({
    latitude: Number(place?.lat),
    longitude: Number(place?.lng),
  }))
  let metres: number | undefined
  await calculateDistance(from!, [to!], ({ elements: [first] }) => void (metres = first?.distance))
  return metres
}
