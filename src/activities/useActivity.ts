import { computed, ref, toRef, type Ref } from 'vue'
import { orderTypeOf } from '@/shop/orderTypes'
import { onShow } from '@/kit/lifecycle'
import { usePage } from '@/kit/pages'
import { useFavourite, useJoining } from '@/shop/goodsPage/goodsActions'
import { useGoodsPage, type GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import type { ActivityProduct } from '@/types/activities'
import type { ActivityType } from '@/types/cart'
import { ShareChannel } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'
import { sharerName } from '@/utils/share'
import { sized } from '@/utils/pictures'
import { useActivityAnswers } from './activityAnswers'
import { useActivityChoice } from './activityChoice'
import { useCountdowns } from './countdown'
import { onStart, type Timed } from './course'
import { kinds } from './kinds'
import { switchReminder } from './reminders'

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
  const answers = useActivityAnswers(type, () => query, onLoad)
  const { answer, product, act, load } = answers
  const choice = useActivityChoice(type, answers, isNewCustomer)

  /** Shown to visitors who came by somebody's card or program code. */
  const isPopupLogin = ref(false)
  const { query, show, ...goodsPage } = useGoodsPage(opened, {
    route: kind.detail,
    subject: ({ id = '', acid }) => ({ type: kind.share, bindId: id, keys: { id, acid } }),
    card(channel) {
      const { title = page.title, pic } = product.data ?? {}
      const isInvited = kind.invitation && channel === ShareChannel.timeline
      return {
        title: isInvited ? `${sharerName()}${kind.invitation}${title}` : title,
        picture: pic && sized(pic, 'w375'),
        bindId: `${query.acid}_${query.id}`,
      }
    },
    referrer: { keepsOld: true },
    onVisitor: (isFromCode) => (isPopupLogin.value = Boolean(opened.isShare) || isFromCode),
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

  const changeAct = (fields: Partial<ActivityProduct>) => void (answer.data &&= { ...answer.data, ...fields })
  const changeProduct = (fields: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...fields })

  function switchRemind() {
    if (!act.value) return
    void switchReminder(act.value, {
      words: kind.reminded,
      ask: async () => ((await answer.load()) ? answer.data : undefined),
      changed: (remindId) => changeAct({ remindId }),
    })
  }

  const isJoined = ref(false)
  const join = useJoining(answer, orderTypeOf[type], () => (isJoined.value = true))

  const { merchant, address } = goodsPage
  return {
    ...goodsPage,
    ...choice,
    type,
    query,
    act,
    product: toRef(product, 'data'),
    isGone: answers.isGone,
    isPopupLogin,
    /** Why there is nothing to show; absent while it may still come. */
    why: computed(() => {
      if (goodsPage.isLost.value) return 'none'
      return goodsPage.isMissing.value ? 'no-answer' : (answer.missing ?? product.missing)
    }),
    isJoined,
    changeProduct,
    switchRemind,
    join,
    collect: useFavourite(product),
    refresh,
    holder: { query, merchant, address, freshen, switch: isSwitch, scene: opened.scene },
  }
}
export type ActivityOnPage = ReturnType<typeof useActivity>
