import { computed, ref, shallowRef, toRef, type Ref } from 'vue'
import { orderTypeOf } from '@/shop/orderTypes'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import { sharePage } from '@/kit/share'
import { joinSmallShop, useFavourite } from '@/shop/goodsPage/goodsActions'
import { useGoodsPage, type GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import { useShareSheet } from '@/shop/goodsPage/useShareSheet'
import { ownShop } from '@/shop/goodsPage/useStore'
import { onShopShare } from '@/shop/shopShares'
import type { ActivityProduct, MaybeActivity } from '@/types/activities'
import type { ActivityType } from '@/types/cart'
import { activity_detail, activity_detail_new, product_detail } from '@/types/endpoints'
import { ShareChannel } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'
import { silenceLogin } from '@/utils/miniProgram'
import { sharerName } from '@/utils/share'
import { sized } from '@/utils/pictures'
import { useCountdowns } from './countdown'
import { hasEnded, hasStarted, onStart, timed, type Timed } from './course'
import { kinds, type Guard } from './kinds'
import { switchReminder } from './reminders'

/** A server that has no such activity answers with a number. */
const found = (answer?: MaybeActivity) => (typeof answer === 'object' ? timed(answer) : undefined)

interface Options {
  /** Whether the user may buy at prices for new customers. */
  isNewCustomer?: Ref<boolean>
  /** Hears of each answer about the activity, for what the page asks beside it. */
  onLoad?: (activity: Timed) => void
}

/**
 * An activity's product with everything that all five kinds have in common. `<ActivityPage>` shows it; the page itself
 * offers `holder` to those above it.
 */
export function useActivity(type: ActivityType, opened: GoodsQuery, { isNewCustomer, onLoad }: Options = {}) {
  const kind = kinds[type]
  const { page } = usePage()
  const answer = useAnswer(async () => {
    const fields = { id: query.acid, merchantId: query.merchantId, shopId: ownShop()?.id }
    const outcome = kind.hasRecords
      ? await call('GET', activity_detail_new, { ...fields, type })
      : await call('GET', activity_detail, fields)
    return outcome.ok ? { ok: true, data: found(outcome.data) } : outcome
  })
  const product = useAnswer(() => call('GET', product_detail, { id: query.id }))
  /** An activity that is taken back while somebody looks at it stays on the page. */
  const act = computed<Timed | undefined>((before) => answer.data ?? before)
  const isGone = ref(false)

  async function load() {
    const hasCome = await answer.load()
    isGone.value = answer.missing === 'none'
    if (!hasCome || !answer.data) return
    onLoad?.(answer.data)
    await product.load()
  }

  /** Shown to visitors who came by somebody's card or program code. */
  const isPopupLogin = ref(false)
  const { query, show, ...goodsPage } = useGoodsPage(opened, {
    route: kind.detail,
    subject: ({ id = '', acid }) => ({ type: kind.share, bindId: id, keys: { id, acid } }),
    referrer: { keepsOld: true },
    bind: (sharer, store, isFromCode) => {
      if (!opened.isShare && !isFromCode) return
      isPopupLogin.value = true
      void silenceLogin(sharer, store)
    },
    load: () => void load(),
    isActivity: true,
  })

  const freshen = ref(true)
  /** Off after the user has chosen another store on a page that a program code has opened: it keeps that of the code. */
  const isSwitch = ref(true)
  async function refresh() {
    if ((await show(!isSwitch.value)) && !isSwitch.value) await load()
  }
  onShow(() => void refresh())
  useCountdowns()
  onStart(
    () => (act.value ? [act.value] : []),
    () => void load(),
  )

  /** The SKU that the user has chosen. */
  const chosen = shallowRef<Pick<ProductDetail, 'skuId' | 'properties'>>()
  /** The product as the activity sells it. */
  const goods = computed<ProductDetail | undefined>(() => {
    if (!product.data || !act.value) return undefined
    const { money, quantity, payQuantity, maxBuy, skuId } = act.value
    return {
      ...product.data,
      salePrice: money,
      actualPrice: money,
      stock: quantity - payQuantity,
      // Has been taken off already.
      payQuantity: undefined,
      maxBuy,
      isOfficial: undefined,
      skuId: skuId ?? '',
      ...chosen.value,
    }
  })

  const obstacles: Record<Guard, [text: string, stands: (it: Timed) => boolean]> = {
    user: ['您不是新用户', () => isNewCustomer?.value === false],
    start: ['活动还未开始', (it) => !hasStarted(it)],
    soldOut: ['活动产品已售罄', ({ payQuantity, quantity }) => payQuantity >= quantity],
    end: ['活动已结束', hasEnded],
  }
  const isChoosing = ref(false)
  /** Opens the choice of a SKU, or says why there is nothing to buy. */
  function choose(way: 'buy' | 'cart') {
    const why = kind[way].find((guard) => act.value && obstacles[guard][1](act.value))
    if (why) msg(obstacles[why][0])
    else if (product.waiting === 'failed') {
      // Some pages show the activity alone.
      msg('网络异常，请稍后重试')
      void product.load()
    } else isChoosing.value = true
  }
  const changeAct = (fields: Partial<ActivityProduct>) => void (answer.data &&= { ...answer.data, ...fields })
  const changeProduct = (fields: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...fields })

  function switchRemind() {
    const { id, remindId } = act.value ?? {}
    if (id === undefined) return
    void switchReminder(id, Boolean(remindId), kind.reminded, (isReminded) => {
      changeAct({ remindId: isReminded ? id : undefined })
    })
  }

  const isJoined = ref(false)
  const join = oneAtATime(async () => {
    if (!act.value || !(await joinSmallShop(act.value.id, orderTypeOf[type]))) return
    changeAct({ isJoinShop: true })
    isJoined.value = true
  })

  onShopShare((channel) => {
    const { title = page.title, pic } = product.data ?? {}
    const isInvited = kind.invitation && channel === ShareChannel.timeline
    return {
      title: isInvited ? `${sharerName()}${kind.invitation}${title}` : title,
      picture: pic && sized(pic, 'w375'),
      type: kind.share,
      bindId: `${query.acid}_${query.id}`,
      keys: { id: query.id, acid: query.acid },
    }
  })

  const { merchant, address } = goodsPage
  /** The share sheet sends the page's own card. */
  const appToShare = () => sharePage(page, ShareChannel.chat)
  return {
    ...goodsPage,
    ...useShareSheet(kind.detail, () => ({ id: query.id, acid: query.acid })),
    appToShare,
    type,
    query,
    act,
    goods,
    product: toRef(product, 'data'),
    isGone,
    isPopupLogin,
    /** Why there is nothing to show; absent while it may still come. */
    why: computed(() => {
      if (goodsPage.isLost.value) return 'none'
      return goodsPage.isMissing.value ? 'no-answer' : (answer.missing ?? product.missing)
    }),
    chosen,
    isChoosing,
    isJoined,
    choose,
    changeProduct,
    switchRemind,
    join,
    collect: useFavourite(product),
    refresh,
    holder: { query, merchant, address, freshen, switch: isSwitch, scene: opened.scene },
  }
}
export type ActivityOnPage = ReturnType<typeof useActivity>
