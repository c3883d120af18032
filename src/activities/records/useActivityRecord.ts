import { computed, shallowRef, watch } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { requireSignIn, signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import type { BargainDetail, TeamDetail } from '@/types/activityRecordDetails'
import { hasRecordHead, type ActivityRecordQuery } from '@/types/activityRecords'
import type { Endpoint } from '@/types/endpoint'
import { product_detail } from '@/types/endpoints'
import { countdownTo, secondsLeft, useCountdowns, type Countdown } from '../countdown'

/** Loads a bargain or team. A response without the product or the starter's data counts as a failure. */
export async function fetchActivityRecord<Detail extends BargainDetail | TeamDetail>(
  path: Endpoint<Detail, ActivityRecordQuery>,
  { id, merchantId }: ActivityRecordQuery,
): Promise<Outcome<Detail>> {
  const response = await call('GET', path, { id, merchantId })
  const isIncomplete =
    response.ok && response.data && !('acProduc' in response.data && hasRecordHead(response.data.aprList))
  return isIncomplete ? { ok: false, reason: 'no-response' } : response
}

/**
 * Data of a bargain or team page. The bargain or team is reloaded when the page becomes active, its product only until
 * it has loaded. Visitors are prompted once to sign in, but can view the page without signing in.
 */
export function useActivityRecord(record: Resource<BargainDetail> | Resource<TeamDetail>) {
  const countdown = shallowRef<Countdown>()
  watch(
    () => record.data,
    (detail) => {
      if (!detail) return
      const { aprList, acProduc } = detail
      countdown.value = countdownTo(aprList.endDate ?? aprList.groupMainP.endDate, acProduc.nowTime)
    },
    { flush: 'sync' },
  )
  const product = useResource(() => call('GET', product_detail, { id: record.data?.acProduc.productId }))

  async function load() {
    if ((await record.load()) && product.loadState) void product.load()
  }
  let hasPrompted = false
  onShow(() => {
    void load()
    if (!hasPrompted) requireSignIn()
    hasPrompted = true
  })
  useCountdowns()

  const isViewer = (userId?: Id) => signedInUserId() !== undefined && String(userId) === String(signedInUserId())
  return {
    product,
    load,
    countdown,
    isOver: computed(() => countdown.value !== undefined && secondsLeft(countdown.value) === 0),
    /** The user's own entry among the participants. */
    ownParticipant: computed(() => record.data?.aprList.groupList?.find(({ userId }) => isViewer(userId))),
  }
}
