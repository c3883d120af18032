import type { WheelOption } from '@/forms/wheels'

const EARLIEST = 1900

/** The years of release on a wheel, the latest on top. */
export const yearsUpTo = (latest: number): WheelOption[] =>
  Array.from({ length: latest - EARLIEST + 1 }, (_, at) => ({ text: `${latest - at}年`, value: String(latest - at) }))
