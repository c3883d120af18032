import { dateInDays } from '../../time'
import { FIRST_LEVEL_ID } from '../memberLevels'
import type { Membership } from '../members'

export const sampleMembership: Membership = { level: FIRST_LEVEL_ID, expireTime: `${dateInDays(200)} 23:59:59` }
