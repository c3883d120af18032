import type { EarningsRecord, FeeBreakdown } from '@/types/earnings'
import { fromJson } from '@/utils/json'

export const parseFees = (earningsRecord?: EarningsRecord) =>
  fromJson<FeeBreakdown>(earningsRecord?.serviceCharge) ?? {}
