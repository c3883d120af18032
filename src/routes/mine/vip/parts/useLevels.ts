import { computed, ref, shallowReactive } from 'vue'
import { useResource } from '@/kit/resource'
import { call, runRequest } from '@/kit/http'
import { getStorage } from '@/kit/storage'
import { member_levels, member_plans, member_status } from '@/types/endpoints'
import type { MemberLevel, MemberPlan } from '@/types/userCentre'
import { hasExpired } from '@/users/membership'

/**
 * Plans by the grade of their level (`MemberLevel.level`), so that a late response can't appear under another level.
 */
function usePlans() {
  const byGrade = shallowReactive(new Map<number, MemberPlan[]>())
  const failedGrades = shallowReactive(new Set<number>())
  async function load(grade: number) {
    failedGrades.delete(grade)
    const response = await runRequest(() => call('GET', member_plans, { level: grade }))
    if (response.ok) byGrade.set(grade, response.data ?? [])
    else failedGrades.add(grade)
  }
  return { byGrade, failedGrades, load }
}
export type Plans = ReturnType<typeof usePlans>

/** Membership of the signed-in user, and the levels and plans that they can buy. */
export function useLevels() {
  const status = useResource(() => call('GET', member_status), {})
  const levels = useResource(() => call('GET', member_levels), [])
  const plans = usePlans()
  const isExpired = computed(() => hasExpired(status.data ?? {}))
  /** `status.level` is the id of a level, not its grade. */
  const isCurrentLevel = ({ id }: MemberLevel) =>
    !isExpired.value && Boolean(status.data?.level) && String(id) === String(status.data?.level)

  /** Levels below the current membership are not offered. */
  const availableLevels = computed(() => {
    const allLevels = levels.data ?? []
    return allLevels.slice(Math.max(0, allLevels.findIndex(isCurrentLevel)))
  })
  const scrolledIndex = ref(0)
  /** Clamped, because the list gets shorter after an upgrade. */
  const swiperCurrent = computed(() => Math.max(0, Math.min(scrolledIndex.value, availableLevels.value.length - 1)))
  const shownLevel = computed(() => availableLevels.value[swiperCurrent.value])
  const loadPlansOfShownLevel = () => shownLevel.value && void plans.load(shownLevel.value.level)

  return {
    status,
    levels,
    /** Combined state of both requests. With only one loaded, a card could change under the user's finger. */
    loadState: computed(() => {
      const loadStates = [status.loadState, levels.loadState]
      return loadStates.find((it) => it === 'failed') ?? loadStates.find(Boolean)
    }),
    plans,
    isExpired,
    isCurrentLevel,
    availableLevels,
    swiperCurrent,
    shownLevel,
    swiperChange(index: number) {
      if (index === swiperCurrent.value) return
      scrolledIndex.value = index
      loadPlansOfShownLevel()
    },
    async load() {
      // If nobody is signed in, the request for `status` fails, and the page shows only that error.
      const isSignedIn = Boolean(getStorage('userInfo'))
      await Promise.all([status.load(), isSignedIn && levels.load()])
      loadPlansOfShownLevel()
    },
  }
}
