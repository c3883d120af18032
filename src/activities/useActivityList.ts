import { ref, type Ref } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { rowsIn, usePager, type PageForm, type Rows } from '@/kit/pager'
import type { ActivityListQuery, ActivityProduct } from '@/types/activities'
import type { Id } from '@/types/account'
import type { ActivityType } from '@/types/cart'
import { activity_list } from '@/types/endpoints'
import { useCountdowns } from './countdown'
import { onActivityStart, withCountdowns, type TimedActivity } from './timing'
import { activityTypes, linkedOrCurrentStoreId } from './activityTypes'
import { updateReminder } from './reminders'

type ListFilter = Omit<ActivityListQuery, 'page' | 'limit' | 'type' | 'merchantId'>

interface Options {
  /** Store in the link that opened the list; defaults to the user's current store. */
  merchantId?: Id
  /** Day or sort order selected by the user. */
  filter?: Ref<ListFilter>
  /** Replaces the default list request. */
  fetchList?: (query: ActivityListQuery) => Promise<Outcome<Rows<ActivityProduct>>>
  reminderMessages?: [set: string, cancelled: string]
  /** The list is a section of a small shop: a few rows without infinite scroll. */
  isInSmallShop?: boolean
}

/** Paginated list of activities with countdowns. Reloads when one of them starts. */
export function useActivityList(
  type: ActivityType,
  {
    merchantId,
    filter = ref({}),
    fetchList = (query) => call('GET', activity_list, query),
    reminderMessages = activityTypes[type].reminderMessages,
    isInSmallShop = false,
  }: Options = {},
) {
  async function load(pageFields: PageForm, currentFilter: ListFilter): Promise<Outcome<TimedActivity[]>> {
    const response = await fetchList({
      ...pageFields,
      ...currentFilter,
      type,
      merchantId: linkedOrCurrentStoreId(merchantId),
    })
    return response.ok ? { ok: true, data: rowsIn(response.data).map(withCountdowns) } : response
  }
  const pager = usePager(10, load, { query: filter, isPaginated: !isInSmallShop })
  const { pageList, refresh } = pager
  useCountdowns()
  onActivityStart(
    () => pageList.value,
    () => void refresh(),
  )

  const toggleReminder = (activity: ActivityProduct) =>
    void updateReminder(activity, {
      messages: reminderMessages,
      reload: async () => ((await refresh()) ? pageList.value.find(({ id }) => id === activity.id) : undefined),
      onChange(remindId) {
        pageList.value = pageList.value.map((row) => (row.id === activity.id ? { ...row, remindId } : row))
      },
      isInSmallShop,
    })

  return { ...pager, toggleReminder }
}
