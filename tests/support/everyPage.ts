/** All pages of the app with suitable query parameters, for tests that open every page. */
import { vi } from 'vitest'
import type { Query } from '@/kit/pages'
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
import { signInUser } from './app'
import { callServer } from './server'

/** Users with data for certain pages or folders; all other pages use the default user. */
const viewers: Record<string, string> = {
  promote: '13800000005',
  supplier: '13800000002',
  consignment: '13800000002',
  auth: '13800000004',
  merchant: '13800000003',
  'merchant/refundDetail': '13800000002',
  'merchant/refund': '13800000002',
  'merchant/expressList/index': '13800000002',
}

export const mobileFor = (page: string) => viewers[page] ?? viewers[page.split('/')[0]!]

/** Query parameters by page, chosen so that the page has content. Pages that aren't listed need none. */
export async function findPageQueries(): Promise<Record<string, Query>> {
  const orders = await callServer('GET', order_list, { limit: 100 })
  const completed = orders.filter(({ state, isRefundStock }) => state === OrderState.completed && isRefundStock)
  const done = completed.find(({ isEvaluate, products }) => !isEvaluate && products!.length > 1)!
  const reviewed = orders.find(({ isEvaluate }) => isEvaluate)!
  const several = orders.find(({ deliverList }) => deliverList!.length > 1)!
  const refund = orders.flatMap(({ orderRefundList }) => orderRefundList!)[0]!
  const prescribed = orders.find(({ state }) => state === OrderState.toPrescribe)!
  const cart = await callServer('GET', purchase_list)
  const article = (await callServer('GET', news_list, { type: NewsKind.calendar }))[0]!
  const offered = (searchType: number) => callServer('GET', supplier_product_list, { userId: 301, searchType })
  const [[record], [merchandise]] = [await offered(4), await offered(5)]
  signInUser(viewers.supplier)
  const sales = await callServer('GET', order_sell_list, { limit: 100 })
  const sold = sales.find(({ state }) => state === OrderState.toShip)!
  const returned = sales.flatMap(({ orderRefundList }) => orderRefundList!)[0]!
  signInUser(viewers.merchant)
  const atStore = (await callServer('GET', store_orders, { merchantId: 2 }))[0]!
  return {
    'consignment/addGoods/addGoods': { id: record!.id },
    'consignment/perimeter/index': { id: merchandise!.id },
    'activity/bargain/detail/detail': { acid: 502, id: 2 },
    'activity/bargain/kjDetail/kjDetail': { id: 5, proid: 2 },
    'activity/group/detail/detail': { acid: 301, id: 6 },
    'activity/group/ptDetail/ptDetail': { id: 1 },
    'activity/content/content': { id: 'txjsgz' },
    'activity/newbornDetails/newbornDetails': { acid: 401, id: 53 },
    'activity/seckillDetails/seckillDetails': { acid: 201, id: 6 },
    'integralshop/detail/detail': { id: 81 },
    'integralshop/order/order': { orderType: 11 },
    'library/artistDetail/index': { id: 501 },
    'library/content/content': { id: article.id },
    'library/detail/index': { id: 1 },
    'library/evaluate/index': { id: 1, bindType: 6 },
    'library/rankList/index': { id: 8 },
    'library/rateList/index': { id: 1, bindType: 6 },
    'library/sumup/index': { id: 8 },
    'library/swiperPlayVideo/swiperPlayVideo': { videoId: 'video-relay-1' },
    'library/version/index': { id: 201 },
    'library/versionList/index': { id: 1 },
    'library/videos/index': { id: 1 },
    'mine/comments/comments': { id: done.id },
    'mine/commentsDet/index': { id: reviewed.id },
    'mine/deliverExtend/deliverExtend': { orderId: several.id },
    'mine/editAddress/editAddress': { id: 1 },
    'mine/fans/index': { userId: 301 },
    'mine/follow/index': { userId: 301, type: 11 },
    'mine/logistics/logistics': { id: several.deliverList![0]!.id },
    'mine/orderDet/orderDet': { id: several.id },
    'mine/page/page': { isXieyi: 1 },
    'mine/shop/shop': { merchantId: 1, shopId: 12 },
    'mine/refund/applyRefund/applyRefund': { id: done.id, isrefund: 2 },
    'mine/refund/express/express': { id: refund.id },
    'mine/refund/refundDetails/refundDetails': { id: refund.id, isrefund: 2 },
    'mine/refund/refundType/refundType': { id: done.id },
    'myPost/artist/index': { id: 501, isUpdateEdit: true },
    'myPost/article/index': { type: 1, id: article.id, isEdit: true },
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
    'prescription/Consultation/index': { orderId: prescribed.id },
    'prescription/audit/audit': { orderId: prescribed.id, drugNo: 'CF0002' },
    'product/detail/detail': { id: 51 },
    'topic/content/content': { id: 1 },
    'topic/contentList/contentList': { code: 'djgzzn', title: '平台规则说明' },
    'topic/wxPay/index': { orderId: done.id },
    'topics/detail/detail': { topicId: 1, isHot: 1 },
    'product/groupDetail/groupDetail': { acid: 101, id: 4 },
    'topics/home/home': { userId: 301 },
    'topics/product/index': { id: 51 },
    'product/reviews/index': { sellerId: 301 },
    'promote/settleDetail/settleDetail': { state: 2, timeIndex: 0 },
    'product/home/home': { userId: 301 },
    'product/supplier/supplier': { id: 1 },
    'merchant/deliverExtend': { id: atStore.id, merchantId: 2 },
    'merchant/express': { id: atStore.id, merchantId: 2 },
    'merchant/order': { merchantId: 2, tabIndex: 3 },
    'merchant/search': { merchantId: 2 },
    'merchant/refund': { id: returned.orderId },
    'merchant/refundDetail': { id: returned.id },
    'merchant/expressList/index': { id: sold.id },
    'merchant/show': { id: atStore.id, merchantId: 2 },
    'supplier/deliverDet/index': { id: sold.id, deliverId: sold.deliverList![0]!.id },
    'supplier/orderDet/orderDet': { id: sold.id },
    'supplier/ship/index': { orderId: sold.id, deliverId: sold.deliverList![0]!.id },
    'supplier/applyPay/index': { supplierId: 301 },
    'supplier/editBank/index': { supplierId: 301 },
    'supplier/settleForm/index': { supplierId: 301 },
    'supplier/settleInfo/index': { supplierId: 301 },
    'auth/auth/index': { type: 1 },
    'product/subOrder/subOrder': { ids: cart.map(({ id }) => id).join(), orderType: 1 },
  }
}

/** Modifies the data of all server responses. */
export function modifyResponses(change: (data: unknown, url: string) => unknown) {
  const ask = fetch
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    const answer = await ask(url, init)
    if (!answer.headers.get('content-type')?.includes('json')) return answer
    const envelope = (await answer.json()) as { data: unknown }
    return Response.json({ ...envelope, data: change(envelope.data, url) })
  })
}

/** Timeout for tests that open every page, in ms. */
export const EVERY_PAGE_TIMEOUT_MS = 600_000
export const allRoutes = Object.keys(import.meta.glob(['@/routes/**/*.vue', '!**/parts/**'])).map((it) =>
  it.slice('/src/routes/'.length, -4),
)
