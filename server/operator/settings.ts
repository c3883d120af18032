import type { AboutShop, ServerConfig } from '../../src/types/config'
import {
  aboutText,
  gradingRules,
  communityGroupTexts,
  pointsRules,
  privacyPolicy,
  productFooter,
  purchaseAgreement,
  tradingRules,
} from './agreements'

const HOTLINE = '400-000-0000'

/**
 * All settings that the app reads, except those whose absence means "no limit" or a default picture. For their meaning,
 * see `ConfigKey`.
 */
export const serverConfig: ServerConfig = {
  CONFIG_PROJECT_TITLE: 'Varnolo',
  CONFIG_PROJECT_LOGO: '/pictures/static/logo.png',
  CONFIG_SERVICE_HOT_MOBILE: HOTLINE,
  share_pic: '/pictures/banner/0002-0.svg',

  // Stores. `Many_Store` must be present: without it, `defaultMerchant` never calls back.
  Many_Store: '0',
  User_Limit_Store: 0,
  Is_Store_Price_Stock: 0,

  // The shop
  show_membership_price: 1,
  Free_Shipping: 299,
  is_show_supplier: 1,
  is_open_comments: 1,
  b2c_service_guarantee: '正品保障;专业包装;七天退换',
  o2o_service_guarantee: '到店自提;现场试听',
  timely_close: 1,
  Product_Sort_ico: 0,
  'Product_Foot-Diy': productFooter,

  // Checkout and orders
  ...tradingRules,
  is_open_authentication_service: 1,
  IS_EXEMPT_FEE: 0,
  is_customer_pick_up: 0,
  is_open_wallet: '{"isOpenWallet":1}',
  is_open_OfflinePayment: 0,
  is_open_invoice: 1,
  isRefund: 1,
  is_open_multiple_refund: '1',
  order_cancel_expire_time: 30,
  after_shipment_order_completion_time: 15,

  // Purchase requests and consignment
  IS_DG_COUPON_FEE: 0,
  purchase_agreement: purchaseAgreement,
  defect_identification_fee_percent: 2,
  auth_identification_fee_percent: 3,
  ...gradingRules,

  // The community
  is_show_create_btn: 1,
  open_community_video: 1,

  // Members, points and distribution
  iosPassed: 1,
  user_bind_mobile: '1',
  ordinary_member_icon: '/pictures/static/vip_bg0.png',
  INTEGRAL_EXPLANATION_CONFIG: pointsRules,
  is_open_shop: 1,
  IS_secondary_members: 1,
  is_hide_distribution_entry: 0,
  shop_config: '{"displayStyle":"1","lineNumber":"2"}',
  CONFIG_WITHDRAW_Min: 10,
  withdraw_wechat_small: 0,
  ...communityGroupTexts,

  prescription_disease: 0,
}

/** Settings that the app requests one at a time. */
export const individualSettings: Record<string, string> = {
  PRIVACY_AGREEMENT: privacyPolicy,
  Open_Points_Mall: '1',
  refund_explain_desc: '请说明商品的具体问题，并附上封套与盘面的照片，客服会在一个工作日内处理。',
}

export const aboutOperator: AboutShop = {
  logo: '/pictures/static/logo.png',
  name: 'Varnolo',
  hotLine: HOTLINE,
  aboutAs: aboutText,
  recordNumber: '示例备案号 00000000',
}
