/** Whoever waits for an activity is reminded of its start. */
import { reactive } from 'vue'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isSecondTenant } from '@/kit/settings'
import { fulfil } from '@/sending/fulfil'
import type { Id } from '@/types/account'
import type { ActivityProduct } from '@/types/activities'
import { activity_remind, activity_remind_cancel } from '@/types/endpoints'
import { remind } from '@/utils/requestmessage'
import type { Kind } from './kinds'

/** Those whose reminder is on its way. In a list several may be tapped in a row, but each only once at a time. */
const underWay = reactive(new Set<Id>())
export const isSwitching = (id?: Id) => id !== undefined && underWay.has(id)

interface Reminding {
  words: Kind['reminded']
  /** Asks the server anew for the activity; nothing when there was no answer. */
  ask: () => Promise<Reminded | undefined>
  changed: (remindId?: Id) => void
  isInSmallShop?: boolean
}
type Reminded = Pick<ActivityProduct, 'id' | 'remindId'>

/** Sets the reminder, or takes it back. Small shops ask for consent before all else. */
export async function switchReminder(
  { id, remindId }: Reminded,
  { words: [set, cancelled], ask, changed, isInSmallShop = false }: Reminding,
) {
  const isWanted = !remindId
  // The second tenant's server keeps every reminder, save those of its small shops.
  if (underWay.has(id) || (!isWanted && isSecondTenant && !isInSmallShop)) return
  underWay.add(id)
  if (isWanted && isInSmallShop) void remind()
  const isDone = await fulfil(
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
