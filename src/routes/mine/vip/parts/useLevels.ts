import { computed, ref, shallowReactive } from 'vue'
import { useResource } from '@/kit/resource'
import { call, runRequest } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import { member_levels, member_plans, member_status } from '@/types/endpoints'
import type { MemberLevel, MemberPlan } from '@/types/userCentre'
import { hasExpired } from '@/users/membership'

/** Plans stored by level, so that a late response can't appear under another one. */
function usePlans() {
  const byLevel = shallowReactive(new Map<number, MemberPlan[]>())
  const failed = shallowReactive(new Set<number>())
  async function load(grade: number) {
    failed.delete(grade)
    const answer = await runRequest(() => call('GET', member_plans, { level: grade }))
    if (answer.ok) byLevel.set(grade, answer.data ?? [])
    else failed.add(grade)
  }
  return { byLevel, failed, load }
}
export type Plans = ReturnType<typeof usePlans>

export function useLevels() {
  const status = useResource(() => call('GET', member_status), {})
  const levels = useResource(() => call('GET', member_levels), [])
  const plans = usePlans()
  const isExpired = computed(() => hasExpired(status.data ?? {}))
  const isHeld = ({ id }: MemberLevel) =>
    !isExpired.value && Boolean(status.data?.level) && String(id) === String(status.data?.level)

  /** Levels below the current membership are not offered. */
  const offered = computed(() => {
    const all = levels.data ?? []
    return all.slice(Math.max(0, all.findIndex(isHeld)))
  })
  const swiped = ref(0)
  /** Clamped, because the list gets shorter after an upgrade. */
  const swiperCurrent = computed(() => Math.max(0, Math.min(swiped.value, offered.value.length - 1)))
  const inView = computed(() => offered.value[swiperCurrent.value])
  const showPrice = () => inView.value && void plans.load(inView.value.level)

  return {
    status,
    levels,
    /** Loading state of both requests: with only one loaded, a card could change under the user's finger. */
    loadState: computed(() => {
      const reasons = [status.loadState, levels.loadState]
      return reasons.find((it) => it === 'failed') ?? reasons.find(Boolean)
    }),
    plans,
    isExpired,
    isHeld,
    offered,
    swiperCurrent,
    inView,
    swiperChange(position: number) {
      if (position === swiperCurrent.value) return
      swiped.value = position
      showPrice()
    },
    async load() {
      const isSignedIn = Boolean(getStorage('userInfo'))
      await Promise.all([status.load(), isSignedIn && levels.load()])
      showPrice()
    },
  }
}
