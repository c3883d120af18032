import { computed, reactive, ref } from 'vue'
import type { Missing } from '@/kit/answer'
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import type { Address } from '@/types/checkout'
import { address_get, address_get_default, merchant_detail } from '@/types/endpoints'
import { DeliveryMode, type Merchant } from '@/types/shop'
import { isOn } from '@/utils/config'
import { defaultStore, isStore } from '@/utils/merchant'
import type { Purchase } from './purchase'

const { pickup, mail, sameCity } = DeliveryMode

/** Delivery of an order: mode, store, address and time. `link` is the ID of the initial store. */
export function useDelivery(purchase: () => Purchase, link?: Id) {
  const address = ref<Address>()
  const merchant = ref<Merchant>()
  /** "3-7 15:00-16:00" */
  const sendTimes = ref('')
  const wantsPickup = ref(false)
  /** The address is too far away for same-city delivery, and the buyer has agreed to delivery by mail. */
  const isFar = ref(false)

  const ways = computed(() => {
    const common = purchase().ways.filter((way) => way !== sameCity || !isFar.value)
    const delivered = common.filter((way) => way !== pickup)
    return isOn('is_customer_pick_up') && delivered.length > 0 ? delivered : common
  })
  /** Delivery modes that the buyer can select. Mail is offered only if same-city delivery isn't possible. */
  const offered = computed(() => {
    const delivery = [sameCity, mail].find((way) => ways.value.includes(way))
    return [...(ways.value.includes(pickup) ? [pickup] : []), ...(delivery ? [delivery] : [])]
  })
  const mode = computed(() => (wantsPickup.value ? offered.value[0]! : offered.value.at(-1)!))

  /** Why the store (`lost`) or the address (`lostAddress`) couldn't be loaded. */
  const lost = ref<Missing>()
  const lostAddress = ref<Missing>()
  const isAddressKnown = ref(false)

  /**
   * Falls back to the default store, but not after a network failure: replacing the linked store would cost the owner
   * of the small shop their commission.
   */
  async function findStore() {
    if (merchant.value) return
    const linked = link ? await call('GET', merchant_detail, { id: link }) : undefined
    lost.value = linked?.ok === false && linked.why === 'no-answer' ? linked.why : undefined
    if (lost.value) return
    if (linked?.ok && isStore(linked.data)) merchant.value ??= linked.data
    if (merchant.value) return
    const answer = await defaultStore()
    if (answer.ok) merchant.value ??= answer.data
    else lost.value = answer.why
  }
  /**
   * Reloads the selected address, which may have been changed or deleted elsewhere. Falls back to the default address.
   */
  async function findAddress(): Promise<void> {
    const known = address.value
    const answer = await (known ? call('GET', address_get, { id: known.id }) : call('GET', address_get_default))
    if (address.value !== known) return
    lostAddress.value = answer.ok || answer.why === 'refused' ? undefined : answer.why
    if (lostAddress.value) return
    isAddressKnown.value = true
    address.value = answer.ok ? answer.data : undefined
    if (known && !address.value) await findAddress()
  }
  const load = () => Promise.all([findStore(), findAddress()])

  const isPickup = computed(() => mode.value === pickup)
  return reactive({
    address,
    merchant,
    /** Why the store or, unless the goods are picked up, the address couldn't be loaded. */
    missing: computed(
      () => (merchant.value ? undefined : lost.value) ?? (isPickup.value ? undefined : lostAddress.value),
    ),
    /** Set while it is unknown whether the user has an address. */
    waiting: computed(() => {
      if (address.value || isAddressKnown.value) return undefined
      return lostAddress.value ? 'failed' : 'loading'
    }),
    findAddress,
    sendTimes,
    wantsPickup,
    isFar,
    ways,
    offered,
    mode,
    isPickup,
    load,
  })
}
