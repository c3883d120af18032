/** Whoever waits for an activity is reminded of its start. */
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { isSecondTenant } from '@/kit/settings'
import type { Id } from '@/types/account'
import { activity_remind, activity_remind_cancel } from '@/types/endpoints'
import { remind } from '@/utils/requestmessage'
import type { Kind } from './kinds'

/** Sets the reminder, or takes it back; `onDone` hears how it stands then. Small shops ask for consent before all else. */
export const switchReminder = oneAtATime(
  async (
    id: Id,
    isReminded: boolean,
    [set, cancelled]: Kind['reminded'],
    onDone: (isReminded: boolean) => void,
    isInSmallShop = false,
  ) => {
    // The second tenant's server keeps every reminder, save those of its small shops.
    if (isReminded && isSecondTenant && !isInSmallShop) return
    if (!isReminded && isInSmallShop) void remind()
    const { ok } = isReminded
      ? await callAloud('POST', activity_remind_cancel, { id })
      : await callAloud('POST', activity_remind, { activityId: id })
    if (!ok) return
    if (!isReminded && !isInSmallShop) void remind()
    msg(isReminded ? cancelled : set)
    onDone(!isReminded)
  },
)
