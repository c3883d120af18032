import { reactive } from 'vue'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { isSecondTenant } from '@/kit/settings'
import { sendAndVerify } from '@/sending/sendAndVerify'
import type { Id } from '@/types/account'
import type { ActivityProduct } from '@/types/activities'
import { activity_remind, activity_remind_cancel } from '@/types/endpoints'
import { remind } from '@/utils/requestmessage'
import type { ActivityTypeInfo } from './activityTypes'

/** Activities whose reminder is being set or cancelled. Further taps on their buttons are ignored. */
const pendingActivityIds = reactive(new Set<Id>())
export const isUpdatingReminder = (id?: Id) => id !== undefined && pendingActivityIds.has(id)

interface ReminderOptions {
  messages: ActivityTypeInfo['reminderMessages']
  /** Reloads the activity; undefined if the request failed or the reloaded list doesn't contain it. */
  reload: () => Promise<ReminderTarget | undefined>
  onChange: (remindId?: Id) => void
  isInSmallShop?: boolean
}
type ReminderTarget = Pick<ActivityProduct, 'id' | 'remindId'>

/**
 * Sets or cancels a reminder. When one is set, `remind` asks the user to allow messages: in small shops before the
 * request, elsewhere after it has succeeded.
 */
export async function updateReminder(
  { id, remindId }: ReminderTarget,
  { messages: [setMessage, cancelledMessage], reload, onChange, isInSmallShop = false }: ReminderOptions,
) {
  const isSetting = !remindId
  // The second tenant's server can't cancel reminders, except in small shops.
  if (pendingActivityIds.has(id) || (!isSetting && isSecondTenant && !isInSmallShop)) return
  pendingActivityIds.add(id)
  if (isSetting && isInSmallShop) void remind()
  const hasSucceeded = await sendAndVerify(
    () =>
      isSetting ? call('POST', activity_remind, { activityId: id }) : call('POST', activity_remind_cancel, { id }),
    async () => {
      const reloadedActivity = await reload()
      return reloadedActivity && Boolean(reloadedActivity.remindId) === isSetting
    },
  )
  pendingActivityIds.delete(id)
  if (!hasSucceeded) return
  if (isSetting && !isInSmallShop) void remind()
  msg(isSetting ? setMessage : cancelledMessage)
  // The app only checks whether `remindId` is set, so the activity's id can stand in for the id of the new reminder.
  onChange(isSetting ? id : undefined)
}
