import { computed, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { findRow } from '@/kit/findRow'
import { usePager, type PageForm } from '@/kit/pager'
import { useRowRemoval } from '@/sending/rowRemoval'
import { endpointWithId } from '@/types/endpoint'
import {
  bargaining_agree,
  bargaining_delete,
  bargaining_list,
  bargaining_refuse,
  fabulous_auditCount,
  fabulous_auditUpdateIsSee,
} from '@/types/endpoints'
import { offerNoticeTypes, OfferSide, type OfferSubject, type OfferFilter, type PriceOffer } from '@/types/offers'
import { OfferState } from '@/types/shop'
import { sendIrreversible } from '@/sending/sendIrreversible'

const { pending, agreed, refused } = OfferState

export const tabList: (Pick<OfferFilter, 'isAgree' | 'isDeleted'> & { name: string })[] = [
  { name: '全部', isDeleted: 0 },
  { name: '议价中', isAgree: pending, isDeleted: 0 },
  { name: '议价成功', isAgree: agreed, isDeleted: 0 },
  { name: '议价失败', isAgree: refused, isDeleted: 0 },
  { name: '议价记录', isAgree: agreed, isDeleted: 1 },
]
const PAGE_SIZE = 10
/** Returns the offer state whose unread notices give the tab a red dot. 全部 and 议价记录 never have one. */
const noticeStateOf = ({ isAgree, isDeleted }: (typeof tabList)[number]) => (isDeleted ? undefined : isAgree)

export const availableActions = ({ isAgree, isConsent, isBargaining, bargainingNo }: PriceOffer, side: OfferSide) => ({
  canRespond: isAgree === pending && isConsent === 1,
  canCounter: isAgree === pending && isBargaining !== 0,
  canOfferAgain: isAgree === refused && side === OfferSide.buyer && bargainingNo > 0,
  canDelete: isAgree === refused,
})

export function useOffers() {
  const side = ref<OfferSide>(OfferSide.buyer)
  const tabIndex = ref(0)
  /** Offer for which the bottom sheet is open. */
  const bargainItem = shallowRef<OfferSubject>()

  const fetchOffers = (pageFields: PageForm, filter: Omit<OfferFilter, keyof PageForm>) =>
    call('GET', bargaining_list, { ...pageFields, ...filter })
  const currentFilter = computed(() => {
    const { isAgree, isDeleted } = tabList[tabIndex.value]!
    return { isMyBid: side.value, isAgree, isDeleted }
  })
  const pager = usePager(PAGE_SIZE, fetchOffers, { query: () => currentFilter.value, clearsOldRows: true })
  const { pageList, state, isEmpty, reload, refresh, loadMore } = pager
  const { removeRow } = useRowRemoval(pager)

  const useNoticeCounts = (offerSide: OfferSide) =>
    useResource(() => call('GET', fabulous_auditCount, { types: offerNoticeTypes[offerSide].join(',') }), [])
  const noticeCounts = {
    [OfferSide.buyer]: useNoticeCounts(OfferSide.buyer),
    [OfferSide.seller]: useNoticeCounts(OfferSide.seller),
  }
  const unreadNoticeTypesOf = (offerSide: OfferSide) =>
    (noticeCounts[offerSide].data ?? []).filter((it) => Number(it.seeCount) > 0).map((it) => it.type)
  const tabDots = computed(() => {
    const unreadNoticeTypes = unreadNoticeTypesOf(side.value)
    return tabList.map((tab) => {
      const offerState = noticeStateOf(tab)
      return offerState !== undefined && unreadNoticeTypes.includes(offerNoticeTypes[side.value][offerState])
    })
  })

  function load() {
    void refresh()
    void noticeCounts[OfferSide.buyer].load()
    void noticeCounts[OfferSide.seller].load()
  }
  /** Switches between the offers made as a buyer and those on the user's own products. */
  function switchTabs(offerSide: OfferSide) {
    side.value = offerSide
    void reload()
  }
  /** Selects a tab of `tabList`, and marks its notices as read. */
  async function switchTab(index: number) {
    tabIndex.value = index
    void pager.reloadWith(currentFilter.value)
    const offerSide = side.value
    // 全部 and 议价记录 have no notices of their own: selecting them marks the notices about refused offers as read.
    const noticeType = offerNoticeTypes[offerSide][noticeStateOf(tabList[index]!) ?? refused]
    const { ok } = await call('POST', fabulous_auditUpdateIsSee, { types: [noticeType] })
    if (ok) void noticeCounts[offerSide].load()
  }

  /** Finds an offer that has moved to another tab or lies beyond the loaded pages. */
  async function findElsewhere(isSameOffer: (offer: PriceOffer) => boolean) {
    const response = await findRow(
      PAGE_SIZE,
      (pageFields) => fetchOffers(pageFields, { isMyBid: side.value, isDeleted: 0 }),
      isSameOffer,
    )
    return response.ok ? response.data : undefined
  }
  const respondToOffer = oneAtATime(async (offer: PriceOffer, isAgree: typeof agreed | typeof refused) => {
    const isAgreed = isAgree === agreed
    const isSameOffer = ({ id }: PriceOffer) => id === offer.id
    async function checkOnServer(): Promise<boolean | undefined> {
      if (!(await refresh())) return undefined
      const currentOffer = pageList.value.find(isSameOffer) ?? (await findElsewhere(isSameOffer))
      return currentOffer && currentOffer.isAgree === isAgree
    }
    const path = isAgreed ? bargaining_agree : bargaining_refuse
    if (!(await sendIrreversible(path, { id: offer.id }, checkOnServer))) return
    msg(isAgreed ? '已同意' : '已拒绝')
    // Each refusal uses up one of the offers that the buyer has left.
    const bargainingNo = offer.bargainingNo - (isAgreed ? 0 : 1)
    const updatedOffer: PriceOffer = { ...offer, isAgree, isConsent: 0, bargainingNo }
    pageList.value = pageList.value.map((it) => (it.id === offer.id ? updatedOffer : it))
  })
  const requestDeletion = ({ id }: PriceOffer) =>
    call('DELETE', endpointWithId(bargaining_delete, id), {}, { showLoading: true })

  /** Opens the sheet in which the user enters a new price. */
  function sendBargain(offer: PriceOffer) {
    bargainItem.value = {
      id: offer.productId,
      skuId: offer.skuId,
      salePrice: offer.sourcePrice,
      bargainId: offer.id,
      bargainType: offer.type,
      isAgree: offer.isAgree,
      bargainingNo: offer.bargainingNo,
      bargainPrice: offer.price,
    }
  }
  function hideBargainPop() {
    bargainItem.value = undefined
    void refresh()
  }

  return reactive({
    side,
    tabIndex,
    pageList,
    state,
    isEmpty,
    loadMore,
    hasUnreadNotices: (offerSide: OfferSide) => unreadNoticeTypesOf(offerSide).length > 0,
    tabDots,
    load,
    switchTabs,
    switchTab,
    bargainItem,
    agreeBargain: (offer: PriceOffer) => respondToOffer(offer, agreed),
    refuseBargain: (offer: PriceOffer) => respondToOffer(offer, refused),
    async deleteBargain(offer: PriceOffer) {
      if (await showConfirm({ content: '删除后不可恢复，确认删除吗？' }))
        await removeRow(offer, requestDeletion, () => msg('议价已删除'))
    },
    sendBargain,
    hideBargainPop,
  })
}
