import type { EarningsRecord, FeeBreakdown } from '@/types/earnings'
import { fromJson } from '@/utils/json'

/** Returns the fees that are deducted from the earnings of an order. */
export const parseFees = (earningsRecord?: EarningsRecord) =>
  fromJson<FeeBreakdown>(earningsRecord?.serviceCharge) ?? {}
