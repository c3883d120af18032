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

/**
 * Delivery of an order: mode, store, address and time. `linkStoreId` is the ID of the store or small shop from which
 * the goods must be ordered. Without it, the default store is selected first.
 */
export function useDelivery(purchase: () => Purchase, linkStoreId?: Id) {
  const address = ref<Address>()
  const merchant = ref<Merchant>()
  /** Date and window of a same-city delivery, such as "3-7 15:00-16:00". */
  const sendTimes = ref('')
  const wantsPickup = ref(false)
  /** Whether the address is too far away for same-city delivery, and the buyer has agreed to delivery by mail. */
  const isOutOfRange = ref(false)

  const possibleModes = computed(() => {
    const common = purchase().commonModes.filter((it) => it !== sameCity || !isOutOfRange.value)
    const withoutPickup = common.filter((it) => it !== pickup)
    // Despite its name, this flag turns pickup off, unless the goods can only be picked up.
    return isFlagOn('is_customer_pick_up') && withoutPickup.length > 0 ? withoutPickup : common
  })
  /** Pickup, if possible, and one way of delivery: mail only if same-city delivery isn't possible. */
  const selectableModes = computed(() => {
    const nonPickupMode = [sameCity, mail].find((it) => possibleModes.value.includes(it))
    return [...(possibleModes.value.includes(pickup) ? [pickup] : []), ...(nonPickupMode ? [nonPickupMode] : [])]
  })
  /** Pickup is the first selectable mode, delivery the last. */
  const mode = computed(() => (wantsPickup.value ? selectableModes.value[0]! : selectableModes.value.at(-1)!))

  const storeFailure = ref<FailureReason>()
  const addressFailure = ref<FailureReason>()
  const hasAddressResponse = ref(false)

  /**
   * Loads the store from the link, or the default store if there is none. Doesn't fall back to the default store after
   * a network failure: replacing a small shop would cost its owner the commission.
   */
  async function loadStore() {
    if (merchant.value) return
    const linkedStore = linkStoreId ? await call('GET', merchant_detail, { id: linkStoreId }) : undefined
    storeFailure.value =
      linkedStore?.ok === false && linkedStore.reason === 'no-response' ? linkedStore.reason : undefined
    if (storeFailure.value) return
    if (linkedStore?.ok && isStore(linkedStore.data)) merchant.value ??= linkedStore.data
    if (merchant.value) return
    const response = await getDefaultStore()
    if (response.ok) merchant.value ??= response.data
    else storeFailure.value = response.reason
  }
  /**
   * Reloads the selected address, which may have been changed or deleted elsewhere. Falls back to the default address.
   */
  async function loadAddress(): Promise<void> {
    const previousAddress = address.value
    const response = await (previousAddress
      ? call('GET', address_get, { id: previousAddress.id })
      : call('GET', address_get_default))
    if (address.value !== previousAddress) return
    // If the server refuses the request, the address doesn't exist any more.
    addressFailure.value = response.ok || response.reason === 'refused' ? undefined : response.reason
    if (addressFailure.value) return
    hasAddressResponse.value = true
    address.value = response.ok ? response.data : undefined
    if (previousAddress && !address.value) await loadAddress()
  }
  const load = () => Promise.all([loadStore(), loadAddress()])

  const isPickup = computed(() => mode.value === pickup)
  return reactive({
    address,
    merchant,
    /** Why the store or, unless the goods are picked up, the address couldn't be loaded. */
    failureReason: computed(
      () => (merchant.value ? undefined : storeFailure.value) ?? (isPickup.value ? undefined : addressFailure.value),
    ),
    /** Set while it is unknown whether the user has an address. */
    addressLoadState: computed(() => {
      if (address.value || hasAddressResponse.value) return undefined
      return addressFailure.value ? 'failed' : 'loading'
    }),
    loadAddress,
    sendTimes,
    wantsPickup,
    isOutOfRange,
    possibleModes,
    selectableModes,
    mode,
    isPickup,
    load,
  })
}
