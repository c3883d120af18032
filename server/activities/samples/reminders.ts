import type { Marks } from '../../users/marks'
import { REMINDED } from '../activityRows'

/** One that starts soon, others in the evening, one that is running by now and one that is over. */
const awaited = [207, 204, 105, 103, 208, 203]

export function addSampleReminders(marks: Marks, user: number) {
  for (const id of awaited) marks.add(REMINDED, id, user)
}
