import type { MemberStatus } from '@/types/userCentre'
import { localDate } from '@/utils/dates'

/** Whether a membership has run out; one without a date never does. */
export const isOver = ({ expireTime }: MemberStatus) =>
  Boolean(expireTime) && localDate(expireTime!).getTime() - Date.now() < 1000
