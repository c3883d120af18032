/** Helpers for tests that open every page of the app: the routes, with a suitable user and query for each. */
import { vi } from 'vitest'
import type { Query } from '@/kit/pages'
import { BehaviorCode } from '@/types/behavior'
import { OrderType } from '@/types/cart'
import { RatingBindType } from '@/types/catalogue'
import {
  news_list,
  order_list,
  order_sell_list,
  purchase_list,
  store_orders,
  supplier_product_list,
} from '@/types/endpoints'
import { NewsKind } from '@/types/news'
import { OrderState } from '@/types/order'
import { ListingKind } from '@/types/shop'
import { signInUser } from './app'
import { callServer } from './server'

/** Mobile numbers of the users whose data certain pages need, by route or by folder. */
const mobilesByRoute: Record<string, string> = {
  promote: '13800000005',
  supplier: '13800000002',
  consignment: '13800000002',
  auth: '13800000004',
  merchant: '13800000003',
  'merchant/refundDetail': '13800000002',
  'merchant/refund': '13800000002',
  'merchant/expressList/index': '13800000002',
}

/**
 * Returns the mobile number of the user for whom the page has content. Undefined for most pages: the default user of
 * `signInUser` has data for them.
 */
export const mobileFor = (route: string) => mobilesByRoute[route] ?? mobilesByRoute[route.split('/')[0]!]

/**
 * Returns query parameters by route, chosen so that the page has content. The ids exist in the sample data. Pages that
 * aren't listed need no parameters.
 */
export async function findPageQueries(): Promise<Record<string, Query>> {
  const orders = await callServer('GET', order_list, { limit: 100 })
  const completedOrders = orders.filter(({ state, isRefundStock }) => state === OrderState.completed && isRefundStock)
  const unreviewedOrder = completedOrders.find(({ isEvaluate, products }) => !isEvaluate && products!.length > 1)!
  const reviewedOrder = orders.find(({ isEvaluate }) => isEvaluate)!
  const orderWithParcels = orders.find(({ deliverList }) => deliverList!.length > 1)!
  const refund = orders.flatMap(({ orderRefundList }) => orderRefundList!)[0]!
  const prescriptionOrder = orders.find(({ state }) => state === OrderState.toPrescribe)!
  const cart = await callServer('GET', purchase_list)
  const article = (await callServer('GET', news_list, { type: NewsKind.calendar }))[0]!
  const fetchListings = (searchType: number) => callServer('GET', supplier_product_list, { userId: 301, searchType })
  const recordListing = (await fetchListings(ListingKind.records))[0]!
  const merchandiseListing = (await fetchListings(ListingKind.merchandise))[0]!
  signInUser(mobilesByRoute.supplier)
  const sales = await callServer('GET', order_sell_list, { limit: 100 })
  const saleToShip = sales.find(({ state }) => state === OrderState.toShip)!
  const refundedSale = sales.flatMap(({ orderRefundList }) => orderRefundList!)[0]!
  signInUser(mobilesByRoute.merchant)
  const storeOrder = (await callServer('GET', store_orders, { merchantId: 2 }))[0]!
  return {
    'consignment/addGoods/addGoods': { id: recordListing.id },
    'consignment/perimeter/index': { id: merchandiseListing.id },
    'activity/bargain/detail/detail': { acid: 502, id: 2 },
    'activity/bargain/kjDetail/kjDetail': { id: 5, proid: 2 },
    'activity/group/detail/detail': { acid: 301, id: 6 },
    'activity/group/ptDetail/ptDetail': { id: 1 },
    'activity/content/content': { id: 'txjsgz' },
    'activity/newbornDetails/newbornDetails': { acid: 401, id: 53 },
    'activity/seckillDetails/seckillDetails': { acid: 201, id: 6 },
    'integralshop/detail/detail': { id: 81 },
    'integralshop/order/order': { orderType: OrderType.points },
    'library/artistDetail/index': { id: 501 },
    'library/content/content': { id: article.id },
    'library/detail/index': { id: 1 },
    'library/evaluate/index': { id: 1, bindType: RatingBindType.music },
    'library/rankList/index': { id: 8 },
    'library/rateList/index': { id: 1, bindType: RatingBindType.music },
    'library/sumup/index': { id: 8 },
    'library/swiperPlayVideo/swiperPlayVideo': { videoId: 'video-relay-1' },
    'library/version/index': { id: 201 },
    'library/versionList/index': { id: 1 },
    'library/videos/index': { id: 1 },
    'mine/comments/comments': { id: unreviewedOrder.id },
    'mine/commentsDet/index': { id: reviewedOrder.id },
    'mine/deliverExtend/deliverExtend': { orderId: orderWithParcels.id },
    'mine/editAddress/editAddress': { id: 1 },
    'mine/fans/index': { userId: 301 },
    'mine/follow/index': { userId: 301, type: BehaviorCode.followUser.type },
    'mine/logistics/logistics': { id: orderWithParcels.deliverList![0]!.id },
    'mine/orderDet/orderDet': { id: orderWithParcels.id },
    'mine/page/page': { isXieyi: 1 },
    'mine/shop/shop': { merchantId: 1, shopId: 12 },
    'mine/refund/applyRefund/applyRefund': { id: unreviewedOrder.id, isrefund: 2 },
    'mine/refund/express/express': { id: refund.id },
    'mine/refund/refundDetails/refundDetails': { id: refund.id, isrefund: 2 },
    'mine/refund/refundType/refundType': { id: unreviewedOrder.id },
    'myPost/artist/index': { id: 501, isUpdateEdit: true },
    'myPost/article/index': { type: NewsKind.calendar, id: article.id, isEdit: true },
    'myPost/release/index': { id: 1, isUpdateEdit: true },
    'myPost/version/index': { id: 201, isUpdateEdit: true },
    'office/category/index': { treeId: 1, treeTitle: '封面设计' },
    'office/comments/comments': { commentId: 2 },
    'office/detail/detail': { contentId: 51 },
    'office/postVideo/index': { recordLibraryId: 1, code: 'video-own-1' },
    'pages/liveMiddle/liveMiddle': { id: 7 },
    'pages/video/video': { videoList: '[{"media_url":"/partner/vod/sleeves.mp4"}]' },
    'pages/nearbyDetails/nearbyDetails': { id: 1 },
    'pages/topic/topic': { id: 1 },
    'prescription/Consultation/index': { orderId: prescriptionOrder.id },
    'prescription/audit/audit': { orderId: prescriptionOrder.id, drugNo: 'CF0002' },
    'product/detail/detail': { id: 51 },
    'topic/content/content': { id: 1 },
    'topic/contentList/contentList': { code: 'djgzzn', title: '平台规则说明' },
    'topic/wxPay/index': { orderId: unreviewedOrder.id },
    'topics/detail/detail': { topicId: 1, isHot: 1 },
    'product/groupDetail/groupDetail': { acid: 101, id: 4 },
    'topics/home/home': { userId: 301 },
    'topics/product/index': { id: 51 },
    'product/reviews/index': { sellerId: 301 },
    'promote/settleDetail/settleDetail': { state: 2, timeIndex: 0 },
    'product/home/home': { userId: 301 },
    'product/supplier/supplier': { id: 1 },
    'merchant/deliverExtend': { id: storeOrder.id, merchantId: 2 },
    'merchant/express': { id: storeOrder.id, merchantId: 2 },
    'merchant/order': { merchantId: 2, tabIndex: 3 },
    'merchant/search': { merchantId: 2 },
    'merchant/refund': { id: refundedSale.orderId },
    'merchant/refundDetail': { id: refundedSale.id },
    'merchant/expressList/index': { id: saleToShip.id },
    'merchant/show': { id: storeOrder.id, merchantId: 2 },
    'supplier/deliverDet/index': { id: saleToShip.id, deliverId: saleToShip.deliverList![0]!.id },
    'supplier/orderDet/orderDet': { id: saleToShip.id },
    'supplier/ship/index': { orderId: saleToShip.id, deliverId: saleToShip.deliverList![0]!.id },
    'supplier/applyPay/index': { supplierId: 301 },
    'supplier/editBank/index': { supplierId: 301 },
    'supplier/settleForm/index': { supplierId: 301 },
    'supplier/settleInfo/index': { supplierId: 301 },
    'auth/auth/index': { type: 1 },
    'product/subOrder/subOrder': { ids: cart.map(({ id }) => id).join(), orderType: 1 },
  }
}

/** Modifies the data of all further server responses. */
export function modifyResponses(modify: (data: unknown, url: string) => unknown) {
  const originalFetch = fetch
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    const response = await originalFetch(url, init)
    if (!response.headers.get('content-type')?.includes('json')) return response
    const envelope = (await response.json()) as { data: unknown }
    return Response.json({ ...envelope, data: modify(envelope.data, url) })
  })
}

/** Timeout for tests that open every page. */
export const EVERY_PAGE_TIMEOUT_MS = 600_000

export const allRoutes = Object.keys(import.meta.glob(['@/routes/**/*.vue', '!**/parts/**'])).map((path) =>
  path.slice('/src/routes/'.length, -'.vue'.length),
)
