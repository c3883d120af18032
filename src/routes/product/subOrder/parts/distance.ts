import type { Address } from '@/types/checkout'
import type { Merchant } from '@/types/shop'
import { calculateDistance } from '@/utils/qqmap'

/** From a store to an address, on the straight line. Nothing when the map service can't tell, and has told the user why. */
export const metresTo = (address: Address, store?: Merchant) =>
  new Promise<number | undefined>((resolve) => {
    const [from, to] = [store, address].map((place) => ({
      latitude: Number(place?.lat),
      longitude: Number(place?.lng),
    }))
    void calculateDistance(
      from!,
      [to!],
      ({ elements: [first] }) => resolve(first?.distance),
      'straight',
      () => resolve(undefined),
    )
  })
