import { computed, ref, shallowRef } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { requireSignIn, signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import {
  ParticipationRole,
  hasRecordHead,
  type ActivityPurchaseRecord,
  type Participation,
} from '@/types/activityRecords'
import type { ActivityProduct } from '@/types/activities'
import { activity_participation, activity_record_save } from '@/types/endpoints'
import { sendForm } from '@/sending/sendForm'
import { countdownTo, type Countdown } from '../countdown'

export type OpenActivityRecord = ActivityPurchaseRecord & { countdown: Countdown }
type ActivityIds = Pick<ActivityProduct, 'id' | 'actId' | 'productId' | 'type'>

/**
 * Loads the bargain or team that the user has started in an activity, if it is open, has succeeded or has led to an
 * order.
 */
export const fetchOwnRecord = ({ id, actId, productId, type }: ActivityIds): Promise<Outcome<Participation>> =>
  call('GET', activity_participation, { acpId: id, actId, productId, type, initOrPart: ParticipationRole.starter })

/**
 * Starts a bargain or team. Before a retry, `findOwnRecordId` checks whether the first request arrived, so that no
 * duplicate is created. On failure, shows an error message and returns undefined.
 */
export async function startRecord(
  { id, type }: Pick<ActivityIds, 'id' | 'type'>,
  findOwnRecordId: () => Promise<Id | false | undefined>,
) {
  const response = await sendForm(
    activity_record_save,
    { acpId: id, type },
    { key: `${id}`, findOnServer: findOwnRecordId },
  )
  return response.ok ? response.data : undefined
}

/** Open bargains or teams of an activity, and the one that the user has started. */
export function useActivityRecords() {
  const openRecords = shallowRef<OpenActivityRecord[]>([])
  const confirmedOwnRecordId = ref<Id>()
  const ownRecordId = computed(
    () =>
      confirmedOwnRecordId.value ??
      openRecords.value.find(({ groupMainP: { userId } }) => String(userId) === String(signedInUserId()))?.id,
  )

  /** Returns false if the user hasn't started a bargain or team, undefined if the request failed. */
  async function findOwnRecordId(activity: ActivityIds): Promise<Id | false | undefined> {
    const response = await fetchOwnRecord(activity)
    if (!response.ok) return undefined
    // State 1: the user has started a bargain or team.
    confirmedOwnRecordId.value = response.data?.state === 1 ? response.data?.id : undefined
    return confirmedOwnRecordId.value ?? false
  }

  /** Must be called with each response that contains the activity. */
  function onLoad(activity: ActivityProduct) {
    openRecords.value = (activity.activityPurchaseRecordListDTO ?? []).filter(hasRecordHead).map((it) => ({
      ...it,
      countdown: countdownTo(it.endDate ?? it.groupMainP.endDate, activity.nowTime),
    }))
    void findOwnRecordId(activity)
  }

  /** Returns the user's existing bargain or team, or a new one; undefined if signed out or a request failed. */
  async function findOrStartRecord(activity: ActivityIds): Promise<{ id: Id; isNew: boolean } | undefined> {
    if (!requireSignIn()) return undefined
    const existingId = ownRecordId.value ?? (await findOwnRecordId(activity))
    if (existingId === undefined) return void msg(NETWORK_ERROR)
    if (existingId !== false) return { id: existingId, isNew: false }
    const createdId = await startRecord(activity, () => findOwnRecordId(activity))
    if (createdId === undefined) return undefined
    confirmedOwnRecordId.value = createdId
    return { id: createdId, isNew: true }
  }

  return { openRecords, ownRecordId, onLoad, findOrStartRecord }
}
