import { computed, watch, type Ref } from 'vue'
import { useAnswer, type Answered } from '@/kit/answer'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { isLogins } from '@/kit/signIn'
import { Asking, type BargainDetail } from '@/types/activityRecords'
import { ActivityType } from '@/types/cart'
import { activity_participation, activity_record_save, bargain_order } from '@/types/endpoints'
import { sendForm } from '@/utils/sendOnce'

const type = ActivityType.bargain

/** The viewer's part in a bargain: their one cut, and the order in which its starter has bought. */
export function useCut(
  id: string | undefined,
  record: Answered<BargainDetail>,
  load: () => Promise<void>,
  isResult: Ref<boolean>,
) {
  const participation = useAnswer(() => {
    const { id: acpId, actId, productId } = record.data!.acProduc
    const initOrPart = Asking.asParticipant
    return call('GET', activity_participation, { acpId, actId, productId, type, initOrPart, superiorId: id })
  })
  const hasCut = computed(() => Number(participation.data?.state) === 1)
  const order = useAnswer(() => call('POST', bargain_order, { aprId: id!, type }))

  watch(
    () => record.data,
    async () => {
      void order.load()
      if ((await participation.load()) && !hasCut.value) isResult.value = false
    },
  )

  /** Whether the viewer's cut has arrived; nothing when nobody knows. */
  const ask = async () => ((await participation.load()) ? hasCut.value : undefined)

  const cut = oneAtATime(async () => {
    if (!record.data || !id || !isLogins(true)) return
    const before = await ask()
    if (before === undefined) return void msg('网络异常，请稍后重试')
    if (!before) {
      const fields = { acpId: record.data.acProduc.id, type, superiorId: id }
      const answer = await sendForm(activity_record_save, fields, id, ask)
      if (!answer.ok) return
    }
    // The page and the result say what has been cut by the bargain itself, also when the answer got lost.
    await load()
    if (await ask()) isResult.value = true
  })

  return { hasCut, order, cut }
}
