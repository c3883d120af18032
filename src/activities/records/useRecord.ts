import { computed, shallowRef, watch } from 'vue'
import { useAnswer, type Answered } from '@/kit/answer'
import { call, type Outcome } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { viewerId, isLogins } from '@/kit/signIn'
import type { Id } from '@/types/account'
import type { BargainDetail, TeamDetail } from '@/types/activityRecordDetails'
import { hasHead, type RecordQuery } from '@/types/activityRecords'
import type { Endpoint } from '@/types/endpoint'
import { product_detail } from '@/types/endpoints'
import { countdownTo, secondsLeft, useCountdowns, type Countdown } from '../countdown'

/** A bargain or a team; an answer without its head or its goods counts as none. */
export async function askRecord<Detail extends BargainDetail | TeamDetail>(
  path: Endpoint<Detail, RecordQuery>,
  { id, merchantId }: RecordQuery,
): Promise<Outcome<Detail>> {
  const answer = await call('GET', path, { id, merchantId })
  const isWhole = !answer.ok || !answer.data || ('acProduc' in answer.data && hasHead(answer.data.aprList))
  return isWhole ? answer : { ok: false, why: 'no-answer' }
}

/** One bargain or one team, loaded at each show. Visitors are asked to sign in once, and see it also when they decline. */
export function useRecord(record: Answered<BargainDetail> | Answered<TeamDetail>) {
  const left = shallowRef<Countdown>()
  watch(
    () => record.data,
    (detail) => {
      if (!detail) return
      const { aprList, acProduc } = detail
      left.value = countdownTo(aprList.endDate ?? aprList.groupMainP.endDate, acProduc.nowTime)
    },
    { flush: 'sync' },
  )
  const product = useAnswer(() => call('GET', product_detail, { id: record.data?.acProduc.productId }))

  async function load() {
    if ((await record.load()) && product.waiting) void product.load()
  }
  let isAsked = false
  onShow(() => {
    void load()
    if (!isAsked) isLogins(true)
    isAsked = true
  })
  useCountdowns()

  const isViewer = (userId?: Id) => viewerId() !== undefined && String(userId) === String(viewerId())
  return {
    product,
    load,
    left,
    /** Nothing can be done any more. */
    isOver: computed(() => left.value !== undefined && secondsLeft(left.value) === 0),
    /** The viewer's cut, or place. */
    ownRow: computed(() => record.data?.aprList.groupList?.find(({ userId }) => isViewer(userId))),
  }
}
