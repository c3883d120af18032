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

/** How the goods get to the buyer, from which store, where to and when; `link` is the store with which it begins. */
export function useDelivery(purchase: () => Purchase, link?: Id) {
  const address = ref<Address>()
  const merchant = ref<Merchant>()
  /** "3-7 15:00-16:00" */
  const sendTimes = ref('')
  const wantsPickup = ref(false)
  /** The buyer lives too far away for the store to bring the goods, and has them sent. */
  const isFar = ref(false)

  const ways = computed(() => {
    const common = purchase().ways.filter((way) => way !== sameCity || !isFar.value)
    const delivered = common.filter((way) => way !== pickup)
    return isOn('is_customer_pick_up') && delivered.length > 0 ? delivered : common
  })
  /** The modes between which the buyer can choose. What the store can bring at once isn't sent by mail. */
  const offered = computed(() => {
    const delivery = [sameCity, mail].find((way) => ways.value.includes(way))
    return [...(ways.value.includes(pickup) ? [pickup] : []), ...(delivery ? [delivery] : [])]
  })
  const mode = computed(() => (wantsPickup.value ? offered.value[0]! : offered.value.at(-1)!))

  /** Why the server couldn't be asked for the store, or for the address. */
  const lost = ref<Missing>()
  const lostAddress = ref<Missing>()
  const isAddressKnown = ref(false)

  /** If the linked store can't be asked now, no other takes its place: a small shop would earn nothing. */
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
  /** The address may have been changed or deleted elsewhere. Then, or before any choice, the default one takes its place. */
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
    /** Why it isn't known from where the goods come, or where they go. */
    missing: computed(
      () => (merchant.value ? undefined : lost.value) ?? (isPickup.value ? undefined : lostAddress.value),
    ),
    /** Why there is no address, as long as nobody knows whether the user has one. */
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
