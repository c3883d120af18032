import { computed, ref } from 'vue'
import { useResource, type FailureReason } from '@/kit/resource'
import { call } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import type { Address } from '@/types/checkout'
import { address_default, user_centre } from '@/types/endpoints'
import type { ShareChannel } from '@/types/payment'
import { fetchConfig, ensureConfig, isFlagOn } from '@/utils/config'
import { useLinkQuery } from '@/utils/linkQuery'
import { fetchProgramCode, type ProgramCodeRoute } from '@/utils/programCodes'
import { fetchCurrentAddress } from '@/utils/qqmap'
import { sharedStoreQuery, type ReferrerOptions, type SharePath } from '@/utils/share'
import { onShopShare, recordVisit, type SharedGoods, type ShareSubject } from '../shopShares'
import { useStore } from './useStore'

export interface GoodsQuery extends SharePath {
  id?: string
  /** ID of the activity product, on activity pages. */
  acid?: string
  /** Text of a program code, which replaces the product and store parameters. */
  scene?: string
}

interface Options {
  route: ProgramCodeRoute
  /** Identifies the product or activity when a visit or share is reported to the server. */
  subject: (query: GoodsQuery) => ShareSubject
  /** Content of the share card. Its fields take precedence over those of `subject`. */
  card: (channel: ShareChannel) => Omit<SharedGoods, keyof ShareSubject> & Partial<ShareSubject>
  /** Options for saving the sharer of the opened link as the user's referrer. */
  referrer: ReferrerOptions
  /** Called when a visitor who isn't signed in opens the page. `isFromCode`: with a program code. */
  onVisitor?: (isFromCode: boolean) => void
  /** Loads the product for the store in `query`. */
  load: () => void
  /** Activity pages use the current store for visitors too, and reset the address to the default on each reload. */
  isActivity?: boolean
}

/** Shared setup of the product and activity pages: referrer, store, delivery address, visit record and sharing. */
export function useGoodsPage(
  linkQuery: GoodsQuery,
  { route, subject, card, referrer, onVisitor, load, isActivity }: Options,
) {
  const { query, missingIdReason, completeQuery } = useLinkQuery(route, linkQuery, {
    ...referrer,
    onComplete: (isFromCode) => !signedInUserId() && onVisitor?.(isFromCode),
  })
  const address = ref<Address>()
  /** The user's location, shown until an address is known. */
  const locationName = ref<string>()
  const userCentre = useResource(() => call('GET', user_centre))

  /** IDs of the store whose prices the page shows. */
  let pricedStore: Pick<GoodsQuery, 'merchantId' | 'shopId'> = {}
  const loadForStore = () => {
    pricedStore = { merchantId: query.merchantId, shopId: query.shopId }
    load()
  }
  const { hasNoStore, resolveStore, ...store } = useStore(query, loadForStore, isActivity)
  /** Why the product can't be requested. */
  const failureReason = computed<FailureReason | undefined>(
    () => missingIdReason.value ?? (hasNoStore.value ? 'no-response' : undefined),
  )

  /**
   * Default address from the last response. If `address` is another one, the user has chosen it, and a reload keeps it.
   */
  let lastDefaultAddress: Address | undefined
  async function loadAddress() {
    const canReplaceAddress = () => isActivity || address.value === lastDefaultAddress
    const response = signedInUserId() && canReplaceAddress() ? await call('GET', address_default) : undefined
    if (response?.ok && canReplaceAddress()) {
      address.value = response.data
      lastDefaultAddress = address.value
    }
    await ensureConfig()
    if (address.value || !isFlagOn('Many_Store')) return
    fetchCurrentAddress((name) => (locationName.value = name))
  }

  /**
   * Loads or reloads the page. Returns false if there is no product to show. With `keepsStore`, the page keeps the
   * store whose prices it shows, and the caller has to load the product.
   */
  async function loadPage(keepsStore: boolean): Promise<boolean> {
    if (!(await completeQuery())) return false
    void fetchConfig()
    // Restores the store's IDs: the store list has replaced them with those of the store that the user chose there.
    if (keepsStore) Object.assign(query, pricedStore)
    else void resolveStore()
    if (signedInUserId()) void userCentre.load()
    void loadAddress()
    recordVisit(route, subject(query), query)
    return true
  }

  onShopShare((channel) => ({ ...subject(query), ...card(channel) }))
  /** The program code opens the page in the user's current store. */
  const fetchProgramCodeUrl = () => fetchProgramCode(route, { id: query.id, acid: query.acid, ...sharedStoreQuery() })

  return { query, address, locationName, userCentre, failureReason, ...store, loadPage, fetchProgramCodeUrl }
}
