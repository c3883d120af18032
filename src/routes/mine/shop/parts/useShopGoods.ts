import { reactive, ref } from 'vue'
import { countdownToMidnight } from '@/activities/countdown'
import { kinds } from '@/activities/kinds'
import { dayNames } from '@/activities/saleDays'
import { useActivityList } from '@/activities/useActivityList'
import { call, type Outcome } from '@/kit/http'
import { rowsIn, usePager } from '@/kit/pager'
import { orderTypeOf } from '@/shop/orderTypes'
import type { ActivityProduct } from '@/types/activities'
import { ActivityType, OrderType } from '@/types/cart'
import { small_shop_activities, small_shop_products } from '@/types/endpoints'
import type { Product } from '@/types/shop'
import type { StoreIds } from '@/utils/storeIds'

const { flashSale, communityGroup, team, bargain } = ActivityType
/** Number of products per section. */
const FEW = 3
const TODAY = 1

const twoDigits = (value: number) => String(value).padStart(2, '0')
const isToday = ({ startTime, nowTime }: ActivityProduct) => !(startTime?.slice(0, 10) > nowTime?.slice(0, 10))

export function useShopGoods({ merchantId, shopId }: StoreIds) {
  const form = { page: 1, limit: FEW, merchantId }

  async function ask(type: ActivityType, dayType?: number): Promise<Outcome<ActivityProduct[]>> {
    const shop = type === communityGroup ? { sid: shopId } : { shopId }
    const answer = await call('GET', small_shop_activities, { ...form, ...shop, type: orderTypeOf[type], dayType })
    if (!answer.ok) return answer
    const rows = rowsIn(answer.data).filter(({ end }) => !Number(end))
    return { ok: true, data: rows.map((row) => ({ ...row, productName: row.productName ?? row.title ?? '' })) }
  }

  const section = (type: ActivityType, options: Parameters<typeof useActivityList>[1] = {}) =>
    reactive(
      useActivityList(type, {
        merchantId,
        fetchList: () => ask(type),
        reminderMessages: kinds[communityGroup].reminderMessages,
        isInSmallShop: true,
        ...options,
      }),
    )

  /** Selected day; empty until the user selects one. */
  const day = ref<{ dayType?: number }>({})
  const days = ref<string[]>([])
  const toMidnight = ref(countdownToMidnight())
  /** Stays true on days without flash sales, so that the day tabs remain visible. */
  const hasFlashSales = ref(false)

  async function fetchFlashSales(dayType?: number) {
    const answer = await ask(flashSale, dayType)
    if (!answer.ok) return answer
    days.value = dayNames((month, date) => `${twoDigits(month)}月${twoDigits(date)}日`)
    toMidnight.value = countdownToMidnight()
    if (dayType) return answer
    // The first request covers all days, to find out whether there are any flash sales. Only today's are displayed.
    hasFlashSales.value = rowsIn(answer.data).length > 0
    return rowsIn(answer.data).every(isToday) ? answer : ask(flashSale, TODAY)
  }
  const flashSales = section(flashSale, {
    filter: day,
    fetchList: ({ dayType }) => fetchFlashSales(dayType),
  })
  const showDay = (index: number) => void flashSales.reloadWith({ dayType: index + 1 })

  const picks = reactive(
    usePager<Product>(FEW, () => call('GET', small_shop_products, { ...form, shopId, type: OrderType.ordinary }), {
      isPaginated: false,
    }),
  )

  return {
    groups: section(communityGroup),
    flashSales,
    saleDays: reactive({ day, names: days, toMidnight, hasSome: hasFlashSales, show: showDay }),
    teams: section(team),
    bargains: section(bargain),
    picks,
  }
}
export type ShopGoods = ReturnType<typeof useShopGoods>
