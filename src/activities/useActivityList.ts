import { ref, type Ref } from 'vue'
import { call, type Outcome } from '@/kit/http'
import { rowsIn, usePager, type PageForm, type Rows } from '@/kit/pager'
import type { ActivityListQuery, ActivityProduct } from '@/types/activities'
import type { Id } from '@/types/account'
import type { ActivityType } from '@/types/cart'
import { activity_list } from '@/types/endpoints'
import { useCountdowns } from './countdown'
import { onStart, timed, type Timed } from './course'
import { kinds, listedStore } from './kinds'
import { switchReminder } from './reminders'

type Fields = Omit<ActivityListQuery, 'page' | 'limit' | 'type' | 'merchantId'>

interface Options {
  /** The store that the page's link names. */
  merchantId?: Id
  /** The chosen day or order. */
  fields?: Ref<Fields>
  /** Where the rows come from, if not from the usual list. */
  ask?: (query: ActivityListQuery) => Promise<Outcome<Rows<ActivityProduct>>>
  reminded?: [set: string, cancelled: string]
  /** A few rows in a small shop, and never more. */
  isInSmallShop?: boolean
}

/** A list of activities whose rows count down; when one begins, all of them are asked for again. */
export function useActivityList(
  type: ActivityType,
  {
    merchantId,
    fields = ref({}),
    ask = (query) => call('GET', activity_list, query),
    reminded = kinds[type].reminded,
    isInSmallShop = false,
  }: Options = {},
) {
  async function load(form: PageForm, chosen: Fields): Promise<Outcome<Timed[]>> {
    const outcome = await ask({ ...form, ...chosen, type, merchantId: listedStore(merchantId) })
    return outcome.ok ? { ok: true, data: rowsIn(outcome.data).map(timed) } : outcome
  }
  const pager = usePager(10, load, { query: fields, grows: !isInSmallShop })
  const { pageList, refresh } = pager
  useCountdowns()
  onStart(
    () => pageList.value,
    () => void refresh(),
  )

  const switchRemind = (activity: ActivityProduct) =>
    void switchReminder(activity, {
      words: reminded,
      ask: async () => ((await refresh()) ? pageList.value.find(({ id }) => id === activity.id) : undefined),
      changed(remindId) {
        pageList.value = pageList.value.map((row) => (row.id === activity.id ? { ...row, remindId } : row))
      },
      isInSmallShop,
    })

  return { ...pager, switchRemind }
}
