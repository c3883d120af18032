import { computed, ref, toRef, type Ref } from 'vue'
import { orderTypeByActivity } from '@/shop/orderTypes'
import { onShow } from '@/kit/lifecycle'
import { usePage } from '@/kit/pages'
import { useFavourite, useAddToSmallShop } from '@/shop/goodsPage/goodsActions'
import { useGoodsPage, type GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import type { ActivityProduct } from '@/types/activities'
import type { ActivityType } from '@/types/cart'
import { ShareChannel } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'
import { sharerNickname } from '@/utils/share'
import { scaledPictureUrl } from '@/utils/pictures'
import { saveVisitorReferrer } from '@/users/weChatAccount'
import { useActivityData } from './useActivityData'
import { useSkuChooser } from './useSkuChooser'
import { useCountdowns } from './countdown'
import { onActivityStart, type TimedActivity } from './timing'
import { activityTypes } from './activityTypes'
import { updateReminder } from './reminders'

interface Options {
  /** New-customer offers only: false if the server doesn't count the user as a new customer. */
  isNewCustomer?: Ref<boolean>
  /** Called each time the activity has loaded, for further requests of the page. */
  onLoad?: (activity: TimedActivity) => void
}

/**
 * State and actions of `<ActivityPage>`, for all activity types. Pages must expose `exposedState`: the store list and
 * the address book write the user's selection into it.
 */
export function useActivityPage(type: ActivityType, linkQuery: GoodsQuery, { isNewCustomer, onLoad }: Options = {}) {
  const typeInfo = activityTypes[type]
  const { page } = usePage()
  const activityData = useActivityData(type, () => query, onLoad)
  const { activityResource, product, act, load } = activityData
  const skuChooser = useSkuChooser(type, activityData, isNewCustomer)

  /** Whether the sign-in prompt is open. It opens for visitors from a shared card or program code. */
  const isPopupLogin = ref(false)
  const { query, loadPage, ...goodsPage } = useGoodsPage(linkQuery, {
    route: typeInfo.pageRoute,
    subject: ({ id = '', acid }) => ({ type: typeInfo.shareType, bindId: id, pageQuery: { id, acid } }),
    card(channel) {
      const { title = page.title, pic } = product.data ?? {}
      const hasInvitation = typeInfo.timelineInvitation && channel === ShareChannel.timeline
      return {
        title: hasInvitation ? `${sharerNickname()}${typeInfo.timelineInvitation}${title}` : title,
        picture: pic && scaledPictureUrl(pic, 'w375'),
        bindId: `${query.acid}_${query.id}`,
      }
    },
    referrer: { keepsPreviousReferrer: true },
    onVisitor(isFromCode) {
      isPopupLogin.value = Boolean(linkQuery.isShare) || isFromCode
      if (isPopupLogin.value) void saveVisitorReferrer(query)
    },
    load: () => void load(),
    isActivity: true,
  })

  /**
   * The store list sets this to false on pages opened by a program code, which keep the prices of the code's store when
   * the user chooses another one.
   */
  const followsCurrentStore = ref(true)
  async function refresh() {
    // If `loadPage` keeps the store, it leaves loading the activity to its caller.
    if ((await loadPage(!followsCurrentStore.value)) && !followsCurrentStore.value) await load()
  }
  onShow(() => void refresh())
  useCountdowns()
  onActivityStart(
    () => (act.value ? [act.value] : []),
    () => void load(),
  )

  const changeActivity = (fields: Partial<ActivityProduct>) =>
    void (activityResource.data &&= { ...activityResource.data, ...fields })
  const changeProduct = (fields: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...fields })

  function toggleReminder() {
    if (!act.value) return
    void updateReminder(act.value, {
      messages: typeInfo.reminderMessages,
      reload: async () => ((await activityResource.load()) ? activityResource.data : undefined),
      onChange: (remindId) => changeActivity({ remindId }),
    })
  }

  const isAddedToShopSheetOpen = ref(false)
  const addToSmallShop = useAddToSmallShop(
    activityResource,
    orderTypeByActivity[type],
    () => (isAddedToShopSheetOpen.value = true),
  )

  const { merchant, address } = goodsPage
  return {
    ...goodsPage,
    ...skuChooser,
    type,
    query,
    act,
    product: toRef(product, 'data'),
    isDeleted: activityData.isDeleted,
    isPopupLogin,
    /** Why the activity or its product couldn't be loaded. */
    failureReason: computed(
      () => goodsPage.failureReason.value ?? activityResource.failureReason ?? product.failureReason,
    ),
    isAddedToShopSheetOpen,
    changeProduct,
    toggleReminder,
    addToSmallShop,
    toggleFavourite: useFavourite(product),
    refresh,
    // The store list also writes `freshen`. It has no effect here, as activity pages always reload when they are shown.
    exposedState: { query, merchant, address, freshen: ref(true), switch: followsCurrentStore, scene: linkQuery.scene },
  }
}
export type ActivityPageModel = ReturnType<typeof useActivityPage>
