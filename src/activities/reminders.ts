/** Whoever waits for an activity is reminded of its start. */
import { reactive } from 'vue'
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isSecondTenant } from '@/kit/settings'
import type { Id } from '@/types/account'
import { activity_remind, activity_remind_cancel } from '@/types/endpoints'
import { remind } from '@/utils/requestmessage'
import type { Kind } from './kinds'

/** Those whose reminder is on its way. In a list several may be tapped in a row, but each only once at a time. */
const underWay = reactive(new Set<Id>())
export const isSwitching = (id?: Id) => id !== undefined && underWay.has(id)

/** Sets the reminder, or takes it back; `onDone` hears how it stands then. Small shops ask for consent before all else. */
export async function switchReminder(
  id: Id,
  isReminded: boolean,
  [set, cancelled]: Kind['reminded'],
  onDone: (isReminded: boolean) => void,
  isInSmallShop = false,
) {
  // The second tenant's server keeps every reminder, save those of its small shops.
  if (underWay.has(id) || (isReminded && isSecondTenant && !isInSmallShop)) return
  underWay.add(id)
  if (!isReminded && isInSmallShop) void remind()
  const { ok } = isReminded
    ? await callAloud('POST', activity_remind_cancel, { id }, false)
    : await callAloud('POST', activity_remind, { activityId: id }, false)
  underWay.delete(id)
  if (!ok) return
  if (!isReminded && !isInSmallShop) void remind()
  msg(isReminded ? cancelled : set)
  onDone(!isReminded)
}
