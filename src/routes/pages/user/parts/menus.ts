import { showConfirm } from '@/kit/dialogs'
import type { Link } from '@/kit/pages'
import { publicSettings } from '@/kit/settings'
import type { Resource } from '@/kit/resource'
import type { Money } from '@/types/account'
import { OrderState } from '@/types/order'
import type { SellerEarnings } from '@/types/userCentre'
import { copyText } from '@/utils/clipboard'
import { config, isWalletOpen } from '@/utils/config'
import { showContactEmail } from '@/utils/customerService'
import { formatMoney } from '@/utils/money'
import type { UserTabData } from './useUserTab'

interface Counter extends Link {
  name: string
  /** Undefined while loading. */
  value?: Money
}
export interface MenuItem extends Partial<Link> {
  name: string
  /** File name in the folder vesko/ of the picture server, or the path of a local file. */
  icon: string
  /** Available without signing in. */
  isPublic?: boolean
  onTap?: () => void
  /** Number of pending items. */
  count?: number
  /** Shows that there are pending items, without their number. */
  hasDot?: boolean
}

/**
 * Returns the value to display: undefined while loading, "--" if the request failed. For signed-out visitors and empty
 * responses, `getValue` is called without data and returns zero.
 */
function displayedNumber<Data>(
  { user, centre }: UserTabData,
  resource: Resource<Data>,
  getValue: (data?: Data) => Money,
) {
  if (!user || resource.data !== undefined || resource.failureReason === 'none') return getValue(resource.data)
  return centre.loadState === 'failed' || resource.loadState === 'failed' ? '--' : undefined
}

export function counterLinks(tabData: UserTabData): Counter[] {
  const { centre, wallet } = tabData
  const count = (field: 'coupon' | 'integral' | 'collect') => displayedNumber(tabData, centre, (it) => it?.[field] ?? 0)
  const balance = displayedNumber(tabData, wallet, (it) => formatMoney(it?.all))
  return [
    ...(isWalletOpen() ? [{ name: '钱包', value: balance, to: 'wallet/index/index' }] : []),
    { name: '优惠券', value: count('coupon'), to: 'mine/coupons/coupons' },
    { name: '经验值', value: count('integral'), to: 'integralshop/index/index' },
    { name: '商品收藏', value: count('collect'), to: 'mine/collect/collect' },
  ]
}

export const EARNINGS_ROUTE = 'supplier/settleDetail/settleDetail'
export function earningsLinks(tabData: UserTabData): Counter[] {
  const { centre, earnings } = tabData
  const mayBeSeller = !centre.data || centre.data.isSupplier
  const earningsText = (key: keyof SellerEarnings) =>
    mayBeSeller ? displayedNumber(tabData, earnings, (it) => (it ? formatMoney(it[key]) : 0)) : 0
  return [
    { name: '预估收益', value: earningsText('total'), to: EARNINGS_ROUTE },
    { name: '待结算', value: earningsText('noSettle'), to: EARNINGS_ROUTE },
    { name: '已结算', value: earningsText('settle'), to: EARNINGS_ROUTE },
  ]
}

export function orderMenu({ centre }: UserTabData): MenuItem[] {
  const { dfk: unpaidCount, yqr: toShipCount, yfh: shippedCount, ywc: completedCount } = centre.data ?? {}
  const inState = (state: number) => ({ to: 'mine/order/order', query: { state } })
  return [
    { name: '全部订单', icon: 'ddico0', to: 'mine/order/order' },
    { name: '待付款', icon: 'ddico1', ...inState(OrderState.unpaid), count: unpaidCount },
    { name: '待发货', icon: 'ddico2', ...inState(OrderState.toShip), count: toShipCount },
    { name: '待收货', icon: 'ddico3', ...inState(OrderState.shipped), count: shippedCount },
    { name: '已完成', icon: 'ddico4', ...inState(OrderState.completed), count: completedCount },
  ]
}

export function ownPagesMenu({ user, unreadSales, unreadOffers, unreadPurchases }: UserTabData): MenuItem[] {
  const hasUnreadSales = Number(unreadSales.data) > 0
  const userQuery = { userId: user?.id }
  return [
    { name: '我的寄卖', icon: 'mico_jm', to: 'consignment/index/index' },
    { name: '我的发布', icon: 'mico_fb', to: 'myPost/index/index' },
    {
      name: '我卖出的',
      icon: 'mico_mc',
      to: 'supplier/order/order',
      // An empty parameter counts as false, unlike the text "false".
      query: { isDeliver: true, isNews: hasUnreadSales || '' },
      hasDot: hasUnreadSales,
    },
    { name: '商品议价', icon: 'mico_yj', to: 'mine/bargaining/index', hasDot: Number(unreadOffers.data) > 0 },
    { name: '我的代购', icon: 'mico_dg', to: 'library/purchase/index', hasDot: Number(unreadPurchases.data) > 0 },
    { name: '已购唱片', icon: 'mico_yg', to: 'mine/purchased/index' },
    { name: '个人互动主页', icon: 'mico_hd', to: 'topics/home/home', query: userQuery },
    { name: '个人商城主页', icon: 'mico_gz', to: 'product/home/home', query: userQuery },
    { name: '我已拥有', icon: 'mico_yy', to: 'library/have/index' },
    { name: '我想要的', icon: 'mico_xy', to: 'library/want/index' },
    { name: '认证申请', icon: 'mico_rz', to: 'auth/index/index' },
    { name: '欣赏视频', icon: 'mico_sp', to: 'myPost/videoList/index' },
  ]
}

const { website } = publicSettings
async function copyWebsite() {
  if (await showConfirm({ content: website, confirmText: '复制网址' })) await copyText(website)
}

export function serviceMenu(): MenuItem[] {
  return [
    ...(config().CONFIG_SERVICE_HOT_MOBILE ? [{ name: '联系我们', icon: 'mico7', onTap: showContactEmail }] : []),
    { name: '新增与建议', icon: 'mico8', to: 'mine/feedback/feedback', isPublic: true },
    { name: '帮助中心', icon: 'mico9', to: 'mine/help/help', isPublic: true },
    { name: '关于我们', icon: 'mico10', to: 'pages/about/about', isPublic: true },
    { name: '设置中心', icon: 'mico11', to: 'mine/set/index' },
    { name: '官网地址', icon: '/static/pages/images/website.svg', onTap: copyWebsite },
  ]
}
