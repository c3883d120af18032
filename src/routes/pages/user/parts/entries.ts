/** The entries of the tab, each with what the user has there. */
import { msgConfirmText } from '@/kit/dialogs'
import type { Query } from '@/kit/pages'
import { publicSettings } from '@/kit/settings'
import type { Answered } from '@/kit/answer'
import type { Money } from '@/types/account'
import type { ServerConfig } from '@/types/config'
import { OrderState } from '@/types/order'
import type { Earnings } from '@/types/userCentre'
import { copyText } from '@/utils/clipboard'
import { isWalletOpen } from '@/utils/config'
import { showContact } from '@/utils/customerService'
import { money } from '@/utils/money'
import type { Figures } from './useMine'

/** A figure that leads to its page. */
export interface Counter {
  name: string
  /** Absent while it loads. */
  figure?: Money
  page: string
}
/** An entry with a drawing; it opens a page or does something. */
export interface Entry {
  name: string
  /** The drawing's name in the picture server's folder vesko/, or an address of the app's own. */
  icon: string
  page?: string
  query?: Query
  /** Opens for everybody; other pages ask for a sign-in first. */
  free?: boolean
  run?: () => void
  /** How much waits there, or that something new does. */
  count?: number
  dot?: boolean
}

/** A figure out of an answer. Nobody has nothing; what could not be loaded isn't told as nothing. */
function figureOf<Answer>({ user, centre }: Figures, answer: Answered<Answer>, read: (data?: Answer) => Money) {
  if (!user || answer.data !== undefined || answer.missing === 'none') return read(answer.data)
  return centre.waiting === 'failed' || answer.waiting === 'failed' ? '--' : undefined
}

export function countersOf(figures: Figures, about: ServerConfig): Counter[] {
  const { centre, wallet } = figures
  const count = (key: 'coupon' | 'integral' | 'collect') => figureOf(figures, centre, (it) => it?.[key] ?? 0)
  const balance = figureOf(figures, wallet, (it) => money(it?.all))
  return [
    ...(isWalletOpen(about) ? [{ name: '钱包', figure: balance, page: 'wallet/index/index' }] : []),
    { name: '优惠券', figure: count('coupon'), page: 'mine/coupons/coupons' },
    { name: '经验值', figure: count('integral'), page: 'integralshop/index/index' },
    { name: '商品收藏', figure: count('collect'), page: 'mine/collect/collect' },
  ]
}

export const EARNINGS = 'supplier/settleDetail/settleDetail'
export function earningsOf(figures: Figures): Counter[] {
  const { centre, earnings } = figures
  const mayEarn = !centre.data || centre.data.isSupplier
  const earned = (key: keyof Earnings) => (mayEarn ? figureOf(figures, earnings, (it) => money(it?.[key])) : money(0))
  return [
    { name: '预估收益', figure: earned('total'), page: EARNINGS },
    { name: '待结算', figure: earned('noSettle'), page: EARNINGS },
    { name: '已结算', figure: earned('settle'), page: EARNINGS },
  ]
}

export function ordersOf({ centre }: Figures): Entry[] {
  const { dfk, yqr, yfh, ywc } = centre.data ?? {}
  const inState = (state: number) => ({ page: 'mine/order/order', query: { state } })
  return [
    { name: '全部订单', icon: 'ddico0', page: 'mine/order/order' },
    { name: '待付款', icon: 'ddico1', ...inState(OrderState.unpaid), count: dfk },
    { name: '待发货', icon: 'ddico2', ...inState(OrderState.toShip), count: yqr },
    { name: '待收货', icon: 'ddico3', ...inState(OrderState.shipped), count: yfh },
    { name: '已完成', icon: 'ddico4', ...inState(OrderState.completed), count: ywc },
  ]
}

export function areasOf({ user, sales, offers, purchases }: Figures): Entry[] {
  const hasSold = Number(sales.data) > 0
  const query = { userId: user?.id }
  return [
    { name: '我的寄卖', icon: 'mico_jm', page: 'consignment/index/index' },
    { name: '我的发布', icon: 'mico_fb', page: 'myPost/index/index' },
    {
      name: '我卖出的',
      icon: 'mico_mc',
      page: 'supplier/order/order',
      query: { isDeliver: true, isNews: hasSold || '' },
      dot: hasSold,
    },
    { name: '商品议价', icon: 'mico_yj', page: 'mine/bargaining/index', dot: Number(offers.data) > 0 },
    { name: '我的代购', icon: 'mico_dg', page: 'library/purchase/index', dot: Number(purchases.data) > 0 },
    { name: '已购唱片', icon: 'mico_yg', page: 'mine/purchased/index' },
    { name: '个人互动主页', icon: 'mico_hd', page: 'topics/home/home', query },
    { name: '个人商城主页', icon: 'mico_gz', page: 'product/home/home', query },
    { name: '我已拥有', icon: 'mico_yy', page: 'library/have/index' },
    { name: '我想要的', icon: 'mico_xy', page: 'library/want/index' },
    { name: '认证申请', icon: 'mico_rz', page: 'auth/index/index' },
    { name: '欣赏视频', icon: 'mico_sp', page: 'myPost/videoList/index' },
  ]
}

const { website } = publicSettings
const copyWebsite = () => msgConfirmText(website, '复制网址', () => copyText(website))

export function servicesOf(about: ServerConfig): Entry[] {
  return [
    ...(about.CONFIG_SERVICE_HOT_MOBILE ? [{ name: '联系我们', icon: 'mico7', run: showContact }] : []),
    { name: '新增与建议', icon: 'mico8', page: 'mine/feedback/feedback', free: true },
    { name: '帮助中心', icon: 'mico9', page: 'mine/help/help', free: true },
    { name: '关于我们', icon: 'mico10', page: 'pages/about/about', free: true },
    { name: '设置中心', icon: 'mico11', page: 'mine/set/index' },
    { name: '官网地址', icon: '/static/pages/images/website.svg', run: copyWebsite },
  ]
}
