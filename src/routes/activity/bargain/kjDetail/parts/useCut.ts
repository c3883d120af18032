import { computed, ref, watch, type Ref } from 'vue'
import { useAnswer, type Answered } from '@/kit/answer'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { isLogins } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import type { Money } from '@/types/account'
import type { BargainDetail } from '@/types/activityRecordDetails'
import { Asking, type Participant } from '@/types/activityRecords'
import { ActivityType } from '@/types/cart'
import { activity_participation, activity_record_save, bargain_order } from '@/types/endpoints'

const type = ActivityType.bargain

interface Page {
  load: () => Promise<void>
  /** The user's own cut in the participant list. */
  ownRow: Ref<Participant | undefined>
  /** Whether the result dialog is open. */
  isResult: Ref<boolean>
}

/** The user's part in a bargain: their single cut and, for the starter, the order. */
export function useCut(id: string | undefined, record: Answered<BargainDetail>, { load, ownRow, isResult }: Page) {
  const isCounted = ref(false)
  const hasCut = computed(() => isCounted.value || ownRow.value !== undefined)
  /** Amount from the response, used until the reloaded bargain contains the cut. */
  const amount = ref<Money>()
  const order = useAnswer(() => call('POST', bargain_order, { aprId: id!, type }))

  /** Asks whether the user has already cut; undefined if the request failed. */
  async function ask(): Promise<boolean | undefined> {
    if (!record.data) return undefined
    const { id: acpId, actId, productId } = record.data.acProduc
    const initOrPart = Asking.asParticipant
    const fields = { acpId, actId, productId, type, initOrPart, superiorId: id }
    const answer = await call('GET', activity_participation, fields)
    if (!answer.ok) return undefined
    return (isCounted.value = answer.data?.state === 1)
  }
  watch(
    () => record.data,
    async () => {
      void order.load()
      if ((await ask()) === false && !hasCut.value) isResult.value = false
    },
  )

  const cut = oneAtATime(async () => {
    if (!record.data || !id || !isLogins(true)) return
    const before = await ask()
    if (before === undefined) return void msg(NETWORK_ERROR)
    if (!before) {
      const fields = { acpId: record.data.acProduc.id, type, superiorId: id }
      const answer = await sendForm(activity_record_save, fields, { key: id, find: ask })
      if (!answer.ok) return
      if (answer.data !== true) amount.value = answer.data
    }
    // The reloaded bargain contains the amount even if the response to the cut was dropped.
    await load()
    if (amount.value !== undefined || (await ask())) isResult.value = true
  })

  return { hasCut, amount, order, cut }
}
