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
  const failedLevels = shallowReactive(new Set<number>())
  async function load(grade: number) {
    failedLevels.delete(grade)
    const response = await runRequest(() => call('GET', member_plans, { level: grade }))
    if (response.ok) byLevel.set(grade, response.data ?? [])
    else failedLevels.add(grade)
  }
  return { byLevel, failedLevels, load }
}
export type Plans = ReturnType<typeof usePlans>

export function useLevels() {
  const status = useResource(() => call('GET', member_status), {})
  const levels = useResource(() => call('GET', member_levels), [])
  const plans = usePlans()
  const isExpired = computed(() => hasExpired(status.data ?? {}))
  const isCurrentLevel = ({ id }: MemberLevel) =>
    !isExpired.value && Boolean(status.data?.level) && String(id) === String(status.data?.level)

  /** Levels below the current membership are not offered. */
  const availableLevels = computed(() => {
    const allLevels = levels.data ?? []
    return allLevels.slice(Math.max(0, allLevels.findIndex(isCurrentLevel)))
  })
  const scrolledIndex = ref(0)
  /** Clamped, because the list gets shorter after an upgrade. */
  const levelIndex = computed(() => Math.max(0, Math.min(scrolledIndex.value, availableLevels.value.length - 1)))
  const shownLevel = computed(() => availableLevels.value[levelIndex.value])
  const loadShownPlans = () => shownLevel.value && void plans.load(shownLevel.value.level)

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
    isCurrentLevel,
    availableLevels,
    levelIndex,
    shownLevel,
    showLevel(index: number) {
      if (index === levelIndex.value) return
      scrolledIndex.value = index
      loadShownPlans()
    },
    async load() {
      const isSignedIn = Boolean(getStorage('userInfo'))
      await Promise.all([status.load(), isSignedIn && levels.load()])
      loadShownPlans()
    },
  }
}
