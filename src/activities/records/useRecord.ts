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

/** Loads a bargain or team. A response without its starter or its product counts as a failure. */
export async function fetchRecord<Detail extends BargainDetail | TeamDetail>(
  path: Endpoint<Detail, RecordQuery>,
  { id, merchantId }: RecordQuery,
): Promise<Outcome<Detail>> {
  const answer = await call('GET', path, { id, merchantId })
  const isWhole = !answer.ok || !answer.data || ('acProduc' in answer.data && hasHead(answer.data.aprList))
  return isWhole ? answer : { ok: false, why: 'no-answer' }
}

/**
 * Data of a bargain or team page, reloaded whenever the page becomes active. Visitors are prompted once to sign in, but
 * can view the page without.
 */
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
    isOver: computed(() => left.value !== undefined && secondsLeft(left.value) === 0),
    /** The user's own entry among the participants. */
    ownRow: computed(() => record.data?.aprList.groupList?.find(({ userId }) => isViewer(userId))),
  }
}
