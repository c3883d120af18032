import { inDays } from '../../time'
import { FIRST_ID } from '../memberLevels'
import type { Membership } from '../members'

export const sampleMembership: Membership = { level: FIRST_ID, expireTime: `${inDays(200)} 23:59:59` }
