import type { MemberStatus } from '@/types/userCentre'
import { parseTimestamp, serverNow } from '@/utils/dates'

/** Whether a membership has expired or has less than a second left. Without `expireTime`, it doesn't expire. */
export const hasExpired = ({ expireTime }: MemberStatus) =>
  Boolean(expireTime) && parseTimestamp(expireTime!).getTime() - serverNow().getTime() < 1000
