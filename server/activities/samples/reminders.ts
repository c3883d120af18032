import type { Marks } from '../../users/marks'
import { ACTIVITY_REMINDER } from '../activityResponses'

/**
 * Ids of activities: two that start soon, two that start in the evening, one that is running and one that has ended.
 */
const activityIds = [207, 204, 105, 103, 208, 203]

export function addSampleReminders(marks: Marks, user: number) {
  for (const id of activityIds) marks.add(ACTIVITY_REMINDER, id, user)
}
