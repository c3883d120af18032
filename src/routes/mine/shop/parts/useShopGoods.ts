import { computed, reactive, ref } from 'vue'
import { countdownToMidnight } from '@/activities/countdown'
import { activityTypes } from '@/activities/activityTypes'
import { flashSaleDayNames } from '@/activities/flashSaleDays'
import { useActivityList } from '@/activities/useActivityList'
import { call, type Outcome } from '@/kit/http'
import { rowsIn, usePager } from '@/kit/pager'
import { orderTypeByActivity } from '@/shop/orderTypes'
import type { ActivityProduct } from '@/types/activities'
import { ActivityType, OrderType } from '@/types/cart'
import { small_shop_activities, small_shop_products } from '@/types/endpoints'
import type { Product } from '@/types/shop'
import type { StoreIds } from '@/utils/storeIds'

const { flashSale, communityGroup, team, bargain } = ActivityType
const PRODUCTS_PER_SECTION = 3
/** `dayType` is 1 for today, 2 for tomorrow, and so on. */
const TODAY = 1

const twoDigits = (value: number) => String(value).padStart(2, '0')
/** Also true if the response lacks the start time. */
const startsByToday = ({ startTime, nowTime }: ActivityProduct) => !(startTime?.slice(0, 10) > nowTime?.slice(0, 10))

/** Products of a small shop: one short list for each kind of activity, and one for products without an activity. */
export function useShopGoods({ merchantId, shopId }: StoreIds) {
  const commonFields = { page: 1, limit: PRODUCTS_PER_SECTION, merchantId }

  async function fetchActivities(type: ActivityType, dayType?: number): Promise<Outcome<ActivityProduct[]>> {
    // The server expects the shop id in another field for community group buying.
    const shopField = type === communityGroup ? { sid: shopId } : { shopId }
    const response = await call('GET', small_shop_activities, {
      ...commonFields,
      ...shopField,
      type: orderTypeByActivity[type],
      dayType,
    })
    if (!response.ok) return response
    const rows = rowsIn(response.data).filter(({ end }) => !Number(end))
    return { ok: true, data: rows.map((row) => ({ ...row, productName: row.productName ?? row.title ?? '' })) }
  }

  const useActivitySection = (type: ActivityType, options: Parameters<typeof useActivityList>[1] = {}) =>
    reactive(
      useActivityList(type, {
        merchantId,
        fetchList: () => fetchActivities(type),
        // Small shops show the same messages for all kinds of activities.
        reminderMessages: activityTypes[communityGroup].reminderMessages,
        isInSmallShop: true,
        ...options,
      }),
    )

  /** Empty until the user selects a day. */
  const selectedDay = ref<{ dayType?: number }>({})
  const tabNames = ref<string[]>([])
  const countdown = ref(countdownToMidnight())
  /** Stays true on days without flash sales, so that the day tabs remain visible. */
  const hasFlashSales = ref(false)

  async function fetchFlashSales(dayType?: number) {
    const response = await fetchActivities(flashSale, dayType)
    if (!response.ok) return response
    tabNames.value = flashSaleDayNames((month, date) => `${twoDigits(month)}月${twoDigits(date)}日`)
    countdown.value = countdownToMidnight()
    if (dayType) return response
    // The first request covers all days, to find out whether there are any flash sales. Only today's are displayed.
    hasFlashSales.value = rowsIn(response.data).length > 0
    return rowsIn(response.data).every(startsByToday) ? response : fetchActivities(flashSale, TODAY)
  }
  const flashSales = useActivitySection(flashSale, {
    filter: selectedDay,
    fetchList: ({ dayType }) => fetchFlashSales(dayType),
  })
  const selectDay = (index: number) => void flashSales.reloadWith({ dayType: index + 1 })

  const picks = reactive(
    usePager<Product>(
      PRODUCTS_PER_SECTION,
      () => call('GET', small_shop_products, { ...commonFields, shopId, type: OrderType.ordinary }),
      {
        isPaginated: false,
      },
    ),
  )

  return {
    communityGroups: useActivitySection(communityGroup),
    flashSales,
    saleDays: reactive({
      selectedIndex: computed(() => (selectedDay.value.dayType ?? TODAY) - 1),
      names: tabNames,
      countdown,
      hasFlashSales,
      select: selectDay,
    }),
    teams: useActivitySection(team),
    bargains: useActivitySection(bargain),
    /** Products without an activity. */
    picks,
  }
}
export type ShopGoods = ReturnType<typeof useShopGoods>
