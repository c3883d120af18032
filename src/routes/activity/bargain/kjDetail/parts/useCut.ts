import { computed, ref, watch, type Ref } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { requireSignIn } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import type { Money } from '@/types/account'
import type { BargainDetail } from '@/types/activityRecordDetails'
import { ParticipationRole, type Participant } from '@/types/activityRecords'
import { ActivityType } from '@/types/cart'
import { activity_participation, activity_record_save, bargain_order } from '@/types/endpoints'

const type = ActivityType.bargain

interface PageState {
  load: () => Promise<void>
  /** The user's own cut in the participant list. */
  ownParticipant: Ref<Participant | undefined>
  isResultShown: Ref<boolean>
}

/** Lets the user cut the price of a bargain once. Also loads the id of the order that the starter has placed. */
export function useCut(
  id: string | undefined,
  bargain: Resource<BargainDetail>,
  { load, ownParticipant, isResultShown }: PageState,
) {
  const isCutConfirmed = ref(false)
  const hasCut = computed(() => isCutConfirmed.value || ownParticipant.value !== undefined)
  /** Amount of the user's cut, used until the reloaded bargain contains it. */
  const cutAmount = ref<Money>()
  const orderId = useResource(() => call('POST', bargain_order, { aprId: id!, type }))

  /** Checks on the server whether the user has already cut the price. Returns undefined if the request fails. */
  async function checkHasCut(): Promise<boolean | undefined> {
    if (!bargain.data) return undefined
    const { id: acpId, actId, productId } = bargain.data.acProduc
    const initOrPart = ParticipationRole.participant
    // `superiorId` is the id of the bargain, here and in `cut`.
    const fields = { acpId, actId, productId, type, initOrPart, superiorId: id }
    const response = await call('GET', activity_participation, fields)
    if (!response.ok) return undefined
    return (isCutConfirmed.value = response.data?.state === 1)
  }
  watch(
    () => bargain.data,
    async () => {
      void orderId.load()
      // The link may have opened the result dialog for a user who hasn't cut the price.
      if ((await checkHasCut()) === false && !hasCut.value) isResultShown.value = false
    },
  )

  const cut = oneAtATime(async () => {
    if (!bargain.data || !id || !requireSignIn()) return
    const hadCut = await checkHasCut()
    if (hadCut === undefined) return void msg(NETWORK_ERROR)
    if (!hadCut) {
      const fields = { acpId: bargain.data.acProduc.id, type, superiorId: id }
      const response = await sendForm(activity_record_save, fields, { key: id, findOnServer: checkHasCut })
      if (!response.ok) return
      // `true` comes from `checkHasCut` after a dropped response. Only the reloaded bargain then contains the amount.
      if (response.data !== true) cutAmount.value = response.data
    }
    await load()
    if (cutAmount.value !== undefined || (await checkHasCut())) isResultShown.value = true
  })

  return { hasCut, cutAmount, orderId, cut }
}
