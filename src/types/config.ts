import type { Id } from './account'

/** Keys of the server configuration. A setting that can be on or off is on if its value, as a number, is 1. */
export type ConfigKey =
  | 'Many_Store'
  | 'User_Limit_Store'
  | 'Is_Store_Price_Stock'
  | 'show_membership_price'
  | 'Min_Order_Money'
  | 'Free_Shipping'
  | 'IS_EXEMPT_FEE'
  | 'is_customer_pick_up'
  | 'is_open_OfflinePayment'
  | 'is_open_wallet'
  | 'is_open_authentication_service'
  | 'official_rules'
  | 'personal_rules'
  | 'authentication_service'
  | 'defects_service'
  | 'is_open_shop'
  | 'is_open_comments'
  | 'is_open_invoice'
  | 'isRefund'
  | 'is_open_multiple_refund'
  | 'order_cancel_expire_time'
  | 'after_shipment_order_completion_time'
  | 'b2c_service_guarantee'
  | 'o2o_service_guarantee'
  | 'timely_close'
  | 'is_show_supplier'
  | 'Product_Sort_ico'
  | 'Product_Foot-Diy'
  | 'CONFIG_PROJECT_TITLE'
  | 'CONFIG_PROJECT_LOGO'
  | 'CONFIG_PROJECT_TITLE_BG'
  | 'CONFIG_PROJECT_TITLE_PIC'
  | 'is_show_create_btn'
  | 'open_community_video'
  | 'share_pic'
  | 'iosPassed'
  | 'user_bind_mobile'
  | 'IS_DG_COUPON_FEE'
  | 'purchase_agreement'
  | 'defect_identification_fee_percent'
  | 'auth_identification_fee_percent'
  | 'record_score_rules'
  | 'record_scoring_rules'
  | 'IS_secondary_members'
  | 'is_hide_distribution_entry'
  | 'ordinary_member_icon'
  | 'CONFIG_SERVICE_HOT_MOBILE'
  | 'OPEN_GROUP'
  | 'Head_Agreement'
  | 'shop_config'
  | 'Distribution_Poster_Background'
  | 'CONFIG_WITHDRAW_Min'
  | 'withdraw_wechat_small'
  | 'INTEGRAL_EXPLANATION_CONFIG'
  | 'promote_info'
  | 'prescription_disease'

export type ServerConfig = Partial<Record<ConfigKey, string | number>>

/** Texts of the page about the shop. */
export interface AboutShop {
  logo?: string
  name?: string
  hotLine?: string
  /** HTML. */
  aboutAs?: string
  /** Registration number of the website. */
  recordNumber?: string
}

/** Content of a scanned mini program code. */
export interface ProgramCode {
  /** Values, separated by "_". */
  scene: string
  /** User who has created the code. */
  userId?: Id
}
