import { computed, ref } from 'vue'
import { call } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { usePager, type PageForm } from '@/kit/pager'
import type { Place, Position } from '@/kit/phone/shell'
import { getStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import { merchant_search } from '@/types/endpoints'
import { ensureConfig, isFlagOn } from '@/utils/config'
import { getCurrentPosition } from '@/utils/device'
import { fetchDefaultStore, locationShow } from '@/utils/merchant'
import { reverseGeocoder } from '@/utils/qqmap'

interface Filter {
  province?: Id
  city?: Id
  /** Id of the district. */
  country?: Id
  /** Name of the selected region; empty for "全部", undefined before the first selection. */
  region?: string
  title?: string
  lat?: number
  lng?: number
}

const placeAt = (position: Position) => new Promise<Place | false>((resolve) => void reverseGeocoder(position, resolve))

/**
 * Open stores that offer pickup, optionally filtered by region and name. Nearest first if the user's location is known.
 */
export function useStores() {
  const isMultiStore = computed(() => isFlagOn('Many_Store'))
  const filter = ref<Filter>({})
  const searchTitle = ref('')
  const address = ref('')
  const district = ref('')
  const regionName = computed(() => filter.value.region ?? district.value)
  const isLocationUnknown = ref(false)

  async function load(pageFields: PageForm, { region: _regionName, ...filterFields }: Filter) {
    const response = await call('GET', merchant_search, { ...pageFields, ...filterFields, isBusiness: 1 })
    if (response.ok && !getStorage('defaultMerchant')) void fetchDefaultStore()
    return response
  }
  const pager = usePager(10, load, { query: filter })
  /** Stores with pickup. Not filtered in `load`, where the pager would take a shorter page for the last one. */
  const pageList = computed(() => pager.pageList.value.filter((it) => Number(it.isGoods ?? 1) !== 0))

  function toSearch() {
    filter.value = { ...filter.value, title: searchTitle.value }
    void pager.reload()
  }

  function bindRegionChange({ data, ids }: { data: string[]; ids: Id[] }) {
    const [province, city, country] = ids
    filter.value = { ...filter.value, province, city, country, region: data.at(-1)?.trim() ?? '' }
    void pager.reload()
  }

  /** Determines the user's location, without reloading the stores. If that fails, reloads them and returns false. */
  async function initLocation(): Promise<boolean> {
    const position = await getCurrentPosition()
    // Asks the user to allow location access.
    if (!position) void locationShow()
    const place = position && (await placeAt(position))
    isLocationUnknown.value = !place
    district.value = place ? place.address_component.district : ''
    if (!position || !place) {
      toSearch()
      return false
    }
    address.value = place.address
    Object.assign(filter.value, { lat: position.latitude, lng: position.longitude })
    return true
  }

  onShow(async () => {
    await ensureConfig()
    if (!isMultiStore.value || (await initLocation())) void pager.refresh()
  })

  return {
    isMultiStore,
    filter,
    searchTitle,
    address,
    regionName,
    isLocationUnknown,
    pageList,
    state: pager.state,
    loadMore: pager.loadMore,
    toSearch,
    bindRegionChange,
    initLocation,
  }
}
