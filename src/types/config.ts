import type { Id } from './account'

/** Keys of the server configuration. A setting that can be on or off is on if its value, as a number, is 1. */
export type ConfigKey =
  /** The operator has several stores. */
  | 'Many_Store'
  /** Users can't change to another store. */
  | 'User_Limit_Store'
  /** Each store has its own prices and stock. */
  | 'Is_Store_Price_Stock'
  | 'show_membership_price'
  | 'Min_Order_Money'
  | 'Free_Shipping'
  /** Appraisal fees are reduced during a promotion. */
  | 'IS_EXEMPT_FEE'
  /** Despite the name, the checkout offers pickup only if there is no other delivery method. */
  | 'is_customer_pick_up'
  | 'is_open_OfflinePayment'
  | 'is_open_wallet'
  /** Buyers can order an appraisal. */
  | 'is_open_authentication_service'
  /** HTML. These four texts together are the terms that buyers accept in the checkout. */
  | 'official_rules'
  | 'personal_rules'
  | 'authentication_service'
  | 'defects_service'
  /** Distributors can open small shops. */
  | 'is_open_shop'
  /** Products and orders can be reviewed. */
  | 'is_open_comments'
  | 'is_open_invoice'
  /** The list of points orders shows buttons for after-sales requests. */
  | 'isRefund'
  /** After-sales requests can cover a part of the order. */
  | 'is_open_multiple_refund'
  /** Minutes until an unpaid order is cancelled. */
  | 'order_cancel_expire_time'
  /** Days after shipping until an order counts as received; defaults to 15. */
  | 'after_shipment_order_completion_time'
  /** Service promises, separated by ";", for products of the default store and for most activities. */
  | 'b2c_service_guarantee'
  /** Service promises, separated by ";", for products of other stores. */
  | 'o2o_service_guarantee'
  /** Hides the badge for same-city delivery. */
  | 'timely_close'
  | 'is_show_supplier'
  /** The category page shows icons. */
  | 'Product_Sort_ico'
  /** Text and pictures below the description of every product, HTML. */
  | 'Product_Foot-Diy'
  | 'CONFIG_PROJECT_TITLE'
  | 'CONFIG_PROJECT_LOGO'
  /** Background of the home page's header. */
  | 'CONFIG_PROJECT_TITLE_BG'
  /** Picture with the title in the home page's header. */
  | 'CONFIG_PROJECT_TITLE_PIC'
  /** Shows the comment buttons of moments, and the link to the music news on the home page. */
  | 'is_show_create_btn'
  | 'open_community_video'
  /** Picture for sharing moments without pictures. */
  | 'share_pic'
  /** The app store has approved the iOS app. Until then, the app hides some features on iOS. */
  | 'iosPassed'
  /** Users must bind a mobile number. */
  | 'user_bind_mobile'
  /** The service fee for purchases on behalf is waived. */
  | 'IS_DG_COUPON_FEE'
  | 'purchase_agreement'
  | 'defect_identification_fee_percent'
  | 'auth_identification_fee_percent'
  /** How to grade discs, HTML. */
  | 'record_score_rules'
  /** How to grade sleeves, HTML. */
  | 'record_scoring_rules'
  /** Lists of referred customers have two levels. */
  | 'IS_secondary_members'
  | 'is_hide_distribution_entry'
  /** If it is empty, the user centre shows no membership levels. */
  | 'ordinary_member_icon'
  /** Phone number of customer service. */
  | 'CONFIG_SERVICE_HOT_MOBILE'
  /** Instructions for community group buying, HTML. */
  | 'OPEN_GROUP'
  /** Terms of the distribution programme, HTML. */
  | 'Head_Agreement'
  /** Layout of small shops, JSON text. */
  | 'shop_config'
  | 'Distribution_Poster_Background'
  | 'CONFIG_WITHDRAW_Min'
  /** Withdrawals need no bank card. */
  | 'withdraw_wechat_small'
  /** Explanation of the points rules, HTML. */
  | 'INTEGRAL_EXPLANATION_CONFIG'
  /** Introduction to the distribution programme, HTML. */
  | 'promote_info'
  /**
   * Diseases that the consultation form lists. 0: common ones, 1: those that the ordered drugs treat, then common ones,
   * 2: no common ones.
   */
  | 'prescription_disease'

export type ServerConfig = Partial<Record<ConfigKey, string | number>>

/** Contents of the page about the operator's shop. */
export interface AboutShop {
  logo?: string
  name?: string
  hotLine?: string
  /** HTML. */
  aboutAs?: string
  /** Registration number of the website. */
  recordNumber?: string
}

/** Content of a mini program code that a user has scanned to open a page. */
export interface ProgramCode {
  /** Values of the page's query parameters, separated by "_". */
  scene: string
  /** User who has created the code. */
  userId?: Id
}
