import { computed, reactive, ref } from 'vue'
import type { FailureReason } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import type { Address } from '@/types/checkout'
import { address_get, address_get_default, merchant_detail } from '@/types/endpoints'
import { DeliveryMode, type Merchant } from '@/types/shop'
import { isFlagOn } from '@/utils/config'
import { getDefaultStore, isStore } from '@/utils/merchant'
import type { Purchase } from './purchase'

const { pickup, mail, sameCity } = DeliveryMode

/** Delivery of an order: mode, store, address and time. `linkedStoreId` is the ID of the initial store. */
export function useDelivery(purchase: () => Purchase, linkedStoreId?: Id) {
  const address = ref<Address>()
  const merchant = ref<Merchant>()
  /** "3-7 15:00-16:00" */
  const sendTimes = ref('')
  const wantsPickup = ref(false)
  /** The address is too far away for same-city delivery, and the buyer has agreed to delivery by mail. */
  const isOutOfRange = ref(false)

  const ways = computed(() => {
    const common = purchase().ways.filter((way) => way !== sameCity || !isOutOfRange.value)
    const deliveryModes = common.filter((way) => way !== pickup)
    return isFlagOn('is_customer_pick_up') && deliveryModes.length > 0 ? deliveryModes : common
  })
  /** Delivery modes that the buyer can select. Mail is offered only if same-city delivery isn't possible. */
  const offered = computed(() => {
    const delivery = [sameCity, mail].find((way) => ways.value.includes(way))
    return [...(ways.value.includes(pickup) ? [pickup] : []), ...(delivery ? [delivery] : [])]
  })
  const mode = computed(() => (wantsPickup.value ? offered.value[0]! : offered.value.at(-1)!))

  /** Why the store (`storeFailure`) or the address (`addressFailure`) couldn't be loaded. */
  const storeFailure = ref<FailureReason>()
  const addressFailure = ref<FailureReason>()
  const isAddressKnown = ref(false)

  /**
   * Falls back to the default store, but not after a network failure: replacing the linked store would cost the owner
   * of the small shop their commission.
   */
  async function findStore() {
    if (merchant.value) return
    const linkedStore = linkedStoreId ? await call('GET', merchant_detail, { id: linkedStoreId }) : undefined
    storeFailure.value =
      linkedStore?.ok === false && linkedStore.reason === 'no-response' ? linkedStore.reason : undefined
    if (storeFailure.value) return
    if (linkedStore?.ok && isStore(linkedStore.data)) merchant.value ??= linkedStore.data
    if (merchant.value) return
    const answer = await getDefaultStore()
    if (answer.ok) merchant.value ??= answer.data
    else storeFailure.value = answer.reason
  }
  /**
   * Reloads the selected address, which may have been changed or deleted elsewhere. Falls back to the default address.
   */
  async function findAddress(): Promise<void> {
    const previousAddress = address.value
    const answer = await (previousAddress
      ? call('GET', address_get, { id: previousAddress.id })
      : call('GET', address_get_default))
    if (address.value !== previousAddress) return
    addressFailure.value = answer.ok || answer.reason === 'refused' ? undefined : answer.reason
    if (addressFailure.value) return
    isAddressKnown.value = true
    address.value = answer.ok ? answer.data : undefined
    if (previousAddress && !address.value) await findAddress()
  }
  const load = () => Promise.all([findStore(), findAddress()])

  const isPickup = computed(() => mode.value === pickup)
  return reactive({
    address,
    merchant,
    /** Why the store or, unless the goods are picked up, the address couldn't be loaded. */
    failureReason: computed(
      () => (merchant.value ? undefined : storeFailure.value) ?? (isPickup.value ? undefined : addressFailure.value),
    ),
    /** Set while it is unknown whether the user has an address. */
    loadState: computed(() => {
      if (address.value || isAddressKnown.value) return undefined
      return addressFailure.value ? 'failed' : 'loading'
    }),
    findAddress,
    sendTimes,
    wantsPickup,
    isOutOfRange,
    ways,
    offered,
    mode,
    isPickup,
    load,
  })
}
