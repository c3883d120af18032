import { reactive, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { viewerId } from '@/kit/signIn'
import type { Address } from '@/types/checkout'
import { address_default, user_centre } from '@/types/endpoints'
import type { ShareChannel } from '@/types/payment'
import { askConfig, ensureConfig, isOn } from '@/utils/config'
import { askProgramCode, readScene, type CodeRoute } from '@/utils/programCodes'
import { addressHere } from '@/utils/qqmap'
import { captureReferrer, sharedStore, type SharePath } from '@/utils/share'
import { onShopShare, recordVisit, type SharedGoods, type Subject } from '../shopShares'
import { useStore } from './useStore'

/** What opens a page about goods. */
export interface GoodsQuery extends SharePath {
  id?: string
  /** In an activity: its product. */
  acid?: string
  /** The text of a program code, which names the goods and the store instead. */
  scene?: string
}

interface Options {
  route: CodeRoute
  /** What the page is about, for the records of visits and shares. */
  subject: (query: GoodsQuery) => Subject
  /** What people see with whom it is shared. */
  card: (channel: ShareChannel) => Omit<SharedGoods, keyof Subject> & Partial<Subject>
  referrer: Parameters<typeof captureReferrer>[1]
  /** Runs once for who isn't signed in. */
  onVisitor?: (isFromCode: boolean) => void
  /** Asks for the goods, as the store that `query` names sells them. */
  load: () => void
  /** Activities are those of the current store, for visitors too, and go to where the user usually has things sent. */
  isActivity?: boolean
}

/** What every page about goods begins with: who brought the user here, the store, and where the goods would go. */
export function useGoodsPage(
  opened: GoodsQuery,
  { route, subject, card, referrer, onVisitor, load, isActivity }: Options,
) {
  const query = reactive({ ...opened })
  const address = ref<Address>()
  /** Where the user is, as long as nobody knows an address. */
  const place = ref<string>()
  /** Nothing says which goods are meant. */
  const isLost = ref(false)
  const centre = useAnswer(() => call('GET', user_centre))

  /** The store whose prices the page shows. */
  let priced: Pick<GoodsQuery, 'merchantId' | 'shopId'> = {}
  const loadPriced = () => {
    priced = { merchantId: query.merchantId, shopId: query.shopId }
    load()
  }
  const store = useStore(query, loadPriced, isActivity)

  let isKnown = false
  async function identify() {
    if (isKnown) return
    const code = await captureReferrer(opened, referrer)
    Object.assign(query, code && readScene(route, code.scene))
    isKnown = Boolean(query.id)
    if (!viewerId()) onVisitor?.(Boolean(code))
  }

  /** The default address as it was last answered; another one has been chosen here, and stays. */
  let usual: Address | undefined
  async function loadAddress() {
    const isOpen = () => isActivity || address.value === usual
    const answer = viewerId() && isOpen() ? await call('GET', address_default) : undefined
    if (answer?.ok && isOpen()) {
      address.value = answer.data
      usual = address.value
    }
    await ensureConfig()
    if (address.value || !isOn('Many_Store')) return
    addressHere((found) => (place.value = found))
  }

  /** Brings everything up to date; with `keepsStore` the store and its prices stay. False when there are no goods to show. */
  async function show(keepsStore: boolean): Promise<boolean> {
    isLost.value = false
    await identify()
    isLost.value = !query.id
    if (isLost.value) return false
    void askConfig()
    // Another store has been chosen; the goods go on being sold at the prices that the user has seen.
    if (keepsStore) Object.assign(query, priced)
    else void store.resolve()
    if (viewerId()) void centre.load()
    void loadAddress()
    recordVisit(route, subject(query), query)
    return true
  }

  onShopShare((channel) => ({ ...subject(query), ...card(channel) }))
  /** The program code leads to the store in which the user is. */
  const askCode = () => askProgramCode(route, { id: query.id, acid: query.acid, ...sharedStore() })

  return { query, address, place, centre, isLost, ...store, show, askCode }
}
