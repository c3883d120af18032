import { computed, ref, shallowRef } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { BAD_LINE, msg } from '@/kit/notices'
import { viewerId, isLogins } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { Asking, hasHead, type ActivityPurchaseRecord, type Participation } from '@/types/activityRecords'
import type { ActivityProduct } from '@/types/activities'
import { activity_participation, activity_record_save } from '@/types/endpoints'
import { sendForm } from '@/sending/sendForm'
import { countdownTo, type Countdown } from '../countdown'

export type OpenRecord = ActivityPurchaseRecord & { left: Countdown }
type Act = Pick<ActivityProduct, 'id' | 'actId' | 'productId' | 'type'>

/** Whether the user has started something in an activity that still runs, or has been bought. */
export const askOwn = ({ id, actId, productId, type }: Act): Promise<Outcome<Participation>> =>
  call('GET', activity_participation, { acpId: id, actId, productId, type, initOrPart: Asking.asStarter })

/**
 * Starts a bargain or a team. Before it goes out a second time, the server is asked whether the first has arrived; so nobody
 * gets two. Nothing when it didn't work, of which the user has been told.
 */
export async function startRecord(
  { id, type }: Pick<Act, 'id' | 'type'>,
  findOwn: () => Promise<Id | false | undefined>,
) {
  const answer = await sendForm(activity_record_save, { acpId: id, type }, { key: `${id}`, find: findOwn })
  return answer.ok ? answer.data : undefined
}

/** Bargains or teams of an activity: those that others can still help or join, and the user's own. */
export function useRecords() {
  const open = shallowRef<OpenRecord[]>([])
  const answered = ref<Id>()
  const own = computed(
    () => answered.value ?? open.value.find(({ groupMainP: { userId } }) => String(userId) === String(viewerId()))?.id,
  )

  /** False: the user has none. */
  async function findOwn(act: Act): Promise<Id | false | undefined> {
    const answer = await askOwn(act)
    if (!answer.ok) return undefined
    answered.value = answer.data?.state === 1 ? answer.data?.id : undefined
    return answered.value ?? false
  }

  /** To be called with each answer about the activity. */
  function onLoad(act: ActivityProduct) {
    open.value = (act.activityPurchaseRecordListDTO ?? []).filter(hasHead).map((it) => ({
      ...it,
      left: countdownTo(it.endDate ?? it.groupMainP.endDate, act.nowTime),
    }))
    void findOwn(act)
  }

  /** The user's own, or a new one. */
  async function start(act: Act): Promise<{ id: Id; isNew: boolean } | undefined> {
    if (!isLogins(true)) return undefined
    const known = own.value ?? (await findOwn(act))
    if (known === undefined) return void msg(BAD_LINE)
    if (known !== false) return { id: known, isNew: false }
    const made = await startRecord(act, () => findOwn(act))
    if (made === undefined) return undefined
    answered.value = made
    return { id: made, isNew: true }
  }

  return { open, own, onLoad, start }
}
