import { reactive } from 'vue'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isSecondTenant } from '@/kit/settings'
import { sendAndVerify } from '@/sending/sendAndVerify'
import type { Id } from '@/types/account'
import type { ActivityProduct } from '@/types/activities'
import { activity_remind, activity_remind_cancel } from '@/types/endpoints'
import { remind } from '@/utils/requestmessage'
import type { Kind } from './kinds'

/** Activities with a reminder request in flight. Several can be switched at a time, but each only once. */
const underWay = reactive(new Set<Id>())
export const isSwitching = (id?: Id) => id !== undefined && underWay.has(id)

interface Reminding {
  words: Kind['reminded']
  /** Reloads the activity; undefined if the request failed or the reloaded list doesn't contain it. */
  ask: () => Promise<Reminded | undefined>
  changed: (remindId?: Id) => void
  isInSmallShop?: boolean
}
type Reminded = Pick<ActivityProduct, 'id' | 'remindId'>

/**
 * Sets or cancels a reminder. Small shops ask for permission to send messages before the request, all others after it.
 */
export async function switchReminder(
  { id, remindId }: Reminded,
  { words: [set, cancelled], ask, changed, isInSmallShop = false }: Reminding,
) {
  const isWanted = !remindId
  // The second tenant's server can't cancel reminders, except in small shops.
  if (underWay.has(id) || (!isWanted && isSecondTenant && !isInSmallShop)) return
  underWay.add(id)
  if (isWanted && isInSmallShop) void remind()
  const isDone = await sendAndVerify(
    () => (isWanted ? call('POST', activity_remind, { activityId: id }) : call('POST', activity_remind_cancel, { id })),
    async () => {
      const now = await ask()
      return now && Boolean(now.remindId) === isWanted
    },
  )
  underWay.delete(id)
  if (!isDone) return
  if (isWanted && !isInSmallShop) void remind()
  msg(isWanted ? set : cancelled)
  changed(isWanted ? id : undefined)
}
