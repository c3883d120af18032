import type { Address } from '@/types/checkout'
import type { Merchant } from '@/types/shop'
import { calculateDistance } from '@/utils/qqmap'

/** From a store to an address, on the straight line. Nothing when the map service can't tell; the user has been told then. */
export async function metresTo(address: Address, store?: Merchant): Promise<number | undefined> {
  const [from, to] = [store, address].map((place) => ({
    latitude: Number(place?.lat),
    longitude: Number(place?.lng),
  }))
  let metres: number | undefined
  await calculateDistance(from!, [to!], ({ elements: [first] }) => void (metres = first?.distance))
  return metres
}
