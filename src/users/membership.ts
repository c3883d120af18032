import type { MemberStatus } from '@/types/userCentre'
import { localDate, serverNow } from '@/utils/dates'

/** Whether a membership has expired; one without `expireTime` never does. */
export const hasExpired = ({ expireTime }: MemberStatus) =>
  Boolean(expireTime) && localDate(expireTime!).getTime() - serverNow().getTime() < 1000
