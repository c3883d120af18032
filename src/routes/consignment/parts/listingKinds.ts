/** Differences between record and merchandise listings in the lists of the user's listings. */
import { versionInfoText } from '@/catalogue/entryTexts'
import { call } from '@/kit/http'
import { ExamineState, type ListingRow, ShelfState } from '@/types/consignment'
import { supplier_product_list } from '@/types/endpoints'
import { ListingKind } from '@/types/shop'
import type { ReviewListOptions } from '@/utils/useReviewList'

interface ListingFilter {
  isExamine?: number
  state?: number
  searchTitle?: string
}
export interface ListingKindConfig extends ReviewListOptions<ListingRow, ListingFilter> {
  /** One of `ListingKind`. */
  searchType: number
  /** Page for creating and editing a listing. */
  formRoute: string
  subtitle: (row: ListingRow) => string | undefined
  /** Title of the prompt for users who aren't sellers yet. */
  notSellerTitle?: string
  /** Message for sellers who haven't applied to the payment partner yet. */
  noApplicationText: string
  /** Keeps the prompts open, so that they are still there after back navigation. */
  keepsPromptsOpen: boolean
}

const tabs = [
  { name: '在卖', filter: { state: ShelfState.onSale } },
  { name: '待审核', filter: { isExamine: ExamineState.waiting } },
  { name: '待上架', filter: { state: ShelfState.notOnSale, isExamine: ExamineState.accepted } },
  { name: '审核失败', filter: { isExamine: ExamineState.refused } },
]
/** Index of the tab with listings in review. */
export const REVIEW_TAB = 1

const createLoader =
  (searchType: number): ListingKindConfig['load'] =>
  (pageFields, userId, filter) =>
    call('GET', supplier_product_list, { ...pageFields, ...filter, searchType, userId })

export const recordListings: ListingKindConfig = {
  searchType: ListingKind.records,
  limit: 5,
  tabs,
  load: createLoader(ListingKind.records),
  formRoute: 'consignment/addGoods/addGoods',
  subtitle: ({ versionFieldMap }) => versionFieldMap && versionInfoText({ fieldMap: versionFieldMap }),
  notSellerTitle: '您还不是商家，请先入驻',
  noApplicationText: '您的账户商家信息未完善，寄卖商品获得的收益将无法结算给您，请及时完善信息',
  keepsPromptsOpen: false,
}
export const merchandiseListings: ListingKindConfig = {
  searchType: ListingKind.merchandise,
  limit: 10,
  tabs,
  load: createLoader(ListingKind.merchandise),
  formRoute: 'consignment/perimeter/index',
  subtitle: ({ brief }) => brief,
  noApplicationText: '您的个人信息及结算账户未完善，寄卖商品获得的收益将无法结算给您，请及时完善信息',
  keepsPromptsOpen: true,
}

type StateLabel = { text: string; isRejected?: true }
export function stateLabel({ isExamine, state }: ListingRow): StateLabel {
  if (isExamine === ExamineState.waiting) return { text: '待审核' }
  if (isExamine === ExamineState.refused) return { text: '审核失败', isRejected: true }
  return { text: state === ShelfState.notOnSale ? '待上架' : '在卖' }
}
