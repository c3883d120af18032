import type { MemberStatus } from '@/types/userCentre'
import { parseTimestamp, serverNow } from '@/utils/dates'

/** Whether a membership has expired; one without `expireTime` never does. */
export const hasExpired = ({ expireTime }: MemberStatus) =>
  Boolean(expireTime) && parseTimestamp(expireTime!).getTime() - serverNow().getTime() < 1000
