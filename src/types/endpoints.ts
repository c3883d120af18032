/**
 * Paths of the HTTP API. The caller specifies the HTTP method.
 *
 * Declare the request fields of every new endpoint. Endpoints with the response type `unknown` aren't used by the app.
 */
import type { Flag, Id, Money, UserInfo, UserProfile } from './account'
import type {
  Banner,
  DictEntry,
  HotEntry,
  HotRecord,
  MaterialVideo,
  PricePoint,
  RankedRecord,
  RankNode,
  RatingDraft,
  RatingSummary,
  RecordEntry,
  RecordRow,
  Artist,
  SysScore,
  VersionPrice,
  VersionSale,
  VideoDraft,
} from './catalogue'
import type {
  ActivityListQuery,
  ActivityProduct,
  ActivityQuery,
  MaybeActivity,
  SmallShopActivity,
  SmallShopQuery,
} from './activities'
import type { BargainDetail, TeamDetail } from './activityRecordDetails'
import type { Participation, ParticipationQuery, ActivityRecordQuery, ActivityRecordRequest } from './activityRecords'
import type { Behavior, Visit } from './behavior'
import type { ActivityType, CartLine, OrderType, Purchase } from './cart'
import type { AppraisalShippingCosts, ListingDraft, ListingRow, StoredListing } from './consignment'
import type { Address, AddressDraft, AppraisalFee, ShippingCost, OfflineBalance, OrderRequest } from './checkout'
import type { AboutShop, ProgramCode, ServerConfig } from './config'
import type {
  ArtistDraft,
  ArtistGroup,
  CmsContentField,
  ArticleTotals,
  EntryTotals,
  RecordReviewCounts,
  RecordDraft,
  ReviewCounts,
  VideoReviewCounts,
} from './contributions'
import type {
  DistributorApplication,
  CommissionOrder,
  DistributionConfig,
  DistributionProduct,
  DistributorInfo,
  OwnProfile,
  PartnerCount,
  ReferredCustomerFilter,
  SalesSummary,
  SettlementFilter,
  ShopServiceFee,
  TeamMember,
} from './distribution'
import type { EarningsRecord, ExemptCoupon } from './earnings'
import type { Coupon, CouponState } from './coupon'
import type { CertificationApplication, CertificationDraft } from './certification'
import type { Endpoint } from './endpoint'
import type { ContentArticle, Feedback, HelpItem } from './help'
import type { Invoice, InvoiceQuery } from './invoice'
import type { LiveRecording, LiveRoom } from './live'
import type {
  CommentResponse,
  InteractionDraft,
  FabulousType,
  MomentResponse,
  MomentDraft,
  MomentPageQuery,
  CollectedQuery,
  PollDraft,
  PollRow,
  PollDetail,
  ReportDraft,
  Topic,
  TopicDraft,
  MomentCategory,
  Vote,
} from './moments'
import type { CalendarDay, News, NewsDraft } from './news'
import type { OfferDraft, OfferFilter, PriceOffer } from './offers'
import type { ShipmentWithOrder, LogisticsDetail, Order, Shipment } from './order'
import type {
  MemberPayment,
  MemberPaymentCheck,
  OrderPayment,
  PaymentResult,
  PayResponse,
  ProgramPayment,
  ShareInfoType,
  ShareRecord,
} from './payment'
import type { PointsLedgerEntry, PointsRule, PointsTotal } from './points'
import type {
  OrderShipping,
  ParcelDetail,
  ParcelShipping,
  RefundDecision,
  RefundHistory,
  RefundPayment,
  SoldParcel,
  StoreRefundDetail,
  StoreRefundRow,
  StoreStatistics,
} from './sales'
import type { OrderRefund, RefundOption, RefundOptions, RefundDraft, RefundUpdate, ReturnAddress } from './refund'
import type { IdCardPicture, RecognisedBankCard, RecognisedIdCard, RecognisedLicence } from './recognition'
import type { HaveWantRow, PrivacySettings, ShelfQuery, UserDetail } from './userHome'
import type { PurchaseChange, PurchaseDraft, PurchaseRequest } from './purchaseRequests'
import type {
  ChatAccess,
  ConsultationForm,
  DrugUser,
  DrugUserDraft,
  HospitalPart,
  OrderDrug,
  PrescriptionCheck,
} from './pharmacy'
import type { CodeNode, RegionNode } from './region'
import type { MessageTemplate } from './serviceMessages'
import type {
  Merchant,
  Product,
  ProductCategory,
  ProductDetail,
  ReviewStatistics,
  SellerProfile,
  SupplierDetail,
  Sku,
  SkuParam,
  SpecialTopic,
  VisitedProduct,
} from './shop'
import type {
  BankBranch,
  BankBranchFilter,
  PartnerTerms,
  PaymentChannel,
  SettleApplication,
  SettleInfo,
  SplitApplication,
  Supplier,
  SupplierDraft,
} from './onboarding'
import type {
  UnreadCommentCounts,
  CommentNotice,
  CommentNoticeFilter,
  SellerEarnings,
  EditNotice,
  Fan,
  FollowedUser,
  MemberLevel,
  MemberPlan,
  MemberStatus,
  UnreadMessageCounts,
  UnreadNoticeCount,
  UserCentreInfo,
} from './userCentre'
import type { PlayInfo, UploadCredentials, VodInfo } from './videoUpload'
import type { BankCard, EarningsSummary, NewSettlementAccount, SettlementAccount, WithdrawRecord } from './withdrawal'
import type {
  BalanceLog,
  CardActivation,
  LedgerQuery,
  MembershipPurchase,
  Recharge,
  RechargeRule,
  WalletSummary,
} from './wallet'

// Record catalogue
export const library_list = '/api/v3/recordLibrary/page' as Endpoint<RecordRow[]>
export const library_info = '/api/v3/recordLibrary/info' as Endpoint<RecordEntry>
/** Versions that a user has or wants. */
export const library_have_list = '/api/v3/recordLibrary/haveWant/list' as Endpoint<HaveWantRow[], ShelfQuery>
/** Albums that users or the operator recommend. */
export const library_suggest = '/api/v3/recordLibrary/suggest' as Endpoint<{ list?: RecordEntry[] }>
export const library_all = '/api/v3/recordLibrary/list' as Endpoint<RecordEntry[]>
export const library_hotSale = '/api/v3/recordLibrary/hotSale' as Endpoint<{ list?: HotRecord[] }>
/** Returns the id of a new entry, and null after a change to an existing one. */
export const library_save = '/api/v3/recordLibrary/save' as Endpoint<Id, RecordDraft | { id: Id; isDeleted: 1 }>
/** Number of the user's records (`pid` 0) or versions (`pid` -1) in each review state. */
export const library_count = '/api/v3/recordLibrary/count' as Endpoint<RecordReviewCounts, { pid: 0 | -1 }>
export const recordLibrary_count = library_count
export const recordLibrary_groupCount = '/api/v3/recordLibrary/groupCount' as Endpoint<ArtistGroup[]>
export const recordLibrary_delete = '/api/v3/recordLibrary/delete' as Endpoint<null, { id: Id }>
export const recordLibrary_ranking = '/api/v3/recordLibrary/ranking' as Endpoint<RankedRecord[]>
export const recordLibrary_versionPrice = '/api/v3/recordLibrary/versionPrice' as Endpoint<VersionPrice>
export const recordLibrary_echartsData = '/api/v3/recordLibrary/echartsData' as Endpoint<PricePoint[]>
export const recordLibrary_dataProMsg = '/api/v3/recordLibrary/dataProMsg' as Endpoint<VersionSale[]>
export const recordLibrary_hotList = '/api/v3/recordLibrary/hotList' as Endpoint<{ list?: HotEntry[] }>
/** Withdraws the user's pending change to the entry. */
export const recordLibrary_conceal = '/api/v3/recordLibrary/conceal' as Endpoint<null, { id: Id }>
export const list_rank = '/api/v3/unified/tree/list/rank' as Endpoint<RankNode[]>

// Ratings
export const library_score = '/api/sysScore/recordSynthesize' as Endpoint<RatingSummary>
/** Ratings of a catalogue entry. */
export const library_commont_list = '/api/sysScore/record/list' as Endpoint<SysScore[]>
/** Reviews of an order by its buyer and its seller. */
export const sysScore_orderScore = '/api/sysScore/orderScore' as Endpoint<SysScore[], { orderId: Id }>
/**
 * Ratings that a user has received for products, as a seller or as a buyer. The field `bindType` selects one of these.
 */
export const user_reviews = '/api/sysScore/newGetList' as Endpoint<{ list?: SysScore[] }>
export const user_review_statistics = '/api/sysScore/newStatisticsScore' as Endpoint<Partial<ReviewStatistics>>
export const sysScore_list = '/api/sysScore/list' as Endpoint<unknown>

// Interactions, notices and public profiles
/** Adds a version to one of the user's shelves, or removes it from there. */
export const fabulous_save = '/api/v3/fabulous/saveV2' as Endpoint<
  null,
  { momentsId: Id; state: 2; type: FabulousType }
>
/** Sets whether other users can see a version on the user's shelf. `id` is the `fabulousId` of the `HaveWantRow`. */
export const fabulous_update = '/api/v3/fabulous/update' as Endpoint<null, { id: Id; isOthersSo: Flag }>
/** Number of unread comment notices. */
export const fabulous_countComment = '/api/v3/fabulous/countComment' as Endpoint<number>
/** Number of unread notices of each requested type. */
export const fabulous_auditCount = '/api/v3/fabulous/auditCount' as Endpoint<UnreadNoticeCount[]>
/** Marks all notices of the given types as read. */
export const fabulous_auditUpdateIsSee = '/api/v3/fabulous/auditUpdateIsSee' as Endpoint<null, { types: number[] }>
export const fabulous_auditPage = '/api/v3/fabulous/auditPage' as Endpoint<{ list?: EditNotice[] }>
export const fabulous_seeFabulousList = '/api/v3/fabulous/seeFabulousList' as Endpoint<
  CommentNotice[],
  CommentNoticeFilter
>
export const fabulous_seeFabulousCount = '/api/v3/fabulous/seeFabulousCount' as Endpoint<UnreadCommentCounts>
/** Deletes a `CommentNotice` or an `EditNotice`. Their ids never coincide. */
export const fabulous_delMsg = '/api/v3/fabulous/delMsg' as Endpoint<null, { id: Id }>
/** Saves an action of the user. Saving a follow, collection or like a second time undoes it. */
export const behavior_save = '/api/v3/save' as Endpoint<null, Behavior>
export const behavior_delete = '/api/v3/delete' as Endpoint<unknown>
/** Whether the signed-in user follows a user or a shop. */
export const behavior_get_new = '/api/v3/newGetBehavior' as Endpoint<boolean>
export const behavior_get = '/api/v3/getBehavior' as Endpoint<unknown>
/**
 * What the user `uid` follows, or without `uid` the signed-in user: users (`type` 11) or shops of users (`type` 60).
 */
export const follow_user_list = '/api/v3/behavior/getFollowUserList' as Endpoint<
  FollowedUser[],
  { page: number; limit: number; behavior: 1; type: Id; uid?: Id }
>
export const fans_user_list = '/api/v3/other/getFansList' as Endpoint<
  { list?: Fan[] },
  { page: number; limit: number; type: 11; id: Id }
>
export const user_detail = '/api/v3/other/getUser' as Endpoint<UserDetail, { userId: Id }>
export const user_record_showOrHide_get = '/api/v3/user/record/showOrHide' as Endpoint<PrivacySettings, { userId: Id }>
/** Changes only the fields that are sent. */
export const user_record_showOrHide_post = '/api/v3/user/record/showOrHide' as Endpoint<null, Partial<PrivacySettings>>
export const form_message = '/api/v3/form/message/save' as Endpoint<null, ReportDraft>
export const api_moments_newCount = '/api/v3/moments/newCount' as Endpoint<UnreadMessageCounts>

// Community
export const moments_list = '/api/v3/moments/list' as Endpoint<MomentResponse[]>
export const moments_page = '/api/v3/moments/page' as Endpoint<
  { list?: MomentResponse[]; total?: number },
  MomentPageQuery
>
export const moments_collected = '/api/v3/moments/collectionList' as Endpoint<MomentResponse[], CollectedQuery>
export const moments_info = '/api/v3/moments/info' as Endpoint<MomentResponse>
export const moments_save = '/api/v3/moments/save' as Endpoint<null, MomentDraft>
export const moments_delete = '/api/v3/moments/delete' as Endpoint<null, { id: Id }>
/** Hides a moment from the signed-in user. */
export const shield_save = '/api/v3/shield/save' as Endpoint<null, { momentsId: Id }>
/** Likes, comments and collections. Returns a new comment, otherwise null. */
export const moments_fabulous_save = '/api/v3/fabulous/save' as Endpoint<CommentResponse, InteractionDraft>
export const comment_list = '/api/v3/fabulous/list' as Endpoint<CommentResponse[]>
export const comment_replies = '/api/v3/fabulous/listV1' as Endpoint<CommentResponse[]>
export const comment_info = '/api/v3/fabulous/seeFabulousInfo' as Endpoint<CommentResponse>
export const comment_delete = '/api/v3/fabulous/delOrNext' as Endpoint<null, { id: Id }>
/** Marks the notice about a comment as read. */
export const comment_seen = '/api/v3/fabulous/updateIsSee' as Endpoint<null, { id: Id }>
export const poll_save = '/api/v3/poll/save' as Endpoint<PollDetail, PollDraft>
export const poll_vote = '/api/v3/poll/saveDetails' as Endpoint<PollDetail, Vote>
export const poll_list = '/api/v3/poll/pollListV2' as Endpoint<PollRow[]>
export const topic_list = '/api/v3/dialogue/list' as Endpoint<Topic[]>
export const topic_info = '/api/v3/dialogue/info' as Endpoint<Topic, { id: Id; dateType?: Flag }>
export const topic_save = '/api/v3/dialogue/save' as Endpoint<Topic, TopicDraft>
export const tree_list = '/api/v3/unified/tree/list' as Endpoint<MomentCategory[]>

// Videos, uploaded to a cloud video service
export const vod_info = '/api/v3/vod/vodInfo' as Endpoint<VodInfo>
export const vod_upload_auth = '/api/v3/vod/uploadAuth' as Endpoint<UploadCredentials>
export const vod_refresh_auth = '/api/v3/vod/refreshUploadAuth' as Endpoint<UploadCredentials>
export const vod_play_info = '/api/v3/vod/playInfo' as Endpoint<PlayInfo>

// Artists
export const singer_save = '/api/v3/singer/star' as Endpoint<null, ArtistDraft>
export const singer_delete = '/api/v3/singer/star/delete' as Endpoint<null, { id: Id }>
export const singer_info = '/api/v3/singer/star/info' as Endpoint<Artist>
export const singer_star = singer_info
export const singer_list = '/api/v3/singer/star/list' as Endpoint<Artist[]>
export const singer_count = '/api/v3/singer/star/count' as Endpoint<ReviewCounts>
export const star_hotList = '/api/v3/singer/star/hotList' as Endpoint<{ list?: HotEntry[] }>
/** Withdraws the user's pending change to the artist. */
export const star_conceal = '/api/v3/singer/star/conceal' as Endpoint<null, { id: Id }>

// Articles, form templates and videos
export const news_list = '/api/v3/news/list' as Endpoint<News[]>
export const news_info = '/api/v3/news/info' as Endpoint<News>
export const news_save = '/api/v3/news/save' as Endpoint<null, NewsDraft>
export const news_delete = '/api/v3/news/delete' as Endpoint<null, { id: Id }>
/** Counts the user's articles of one type (`type`) or of several types (`types`, comma-separated). */
export const news_count = '/api/v3/news/count' as Endpoint<
  ReviewCounts,
  { type?: Id; types?: string; purchaseType?: Id }
>
export const news_composite_count = '/api/v3/news/compositeCount' as Endpoint<ArticleTotals>
/** Despite the name, not a newer version of `news_composite_count`: counts catalogue entries, not articles. */
export const news_composite_count_new = '/api/v3/news/compositeCountNew' as Endpoint<EntryTotals>
export const news_calendar = '/api/v3/news/calendar' as Endpoint<CalendarDay[]>
/** Returns the id of the group of fields that makes up the form template for artists. */
export const field_group = '/api/getFieldGroup' as Endpoint<{ id: number }, { type: 1 }>
/** Form template for artists. */
export const field_group_type = '/api/getCmsContentField' as Endpoint<CmsContentField[], { groupId: Id }>
/** Form template for albums (`type` 2) or versions (`type` 3). */
export const getCmsContentFieldV2 = '/api/getCmsContentFieldV2' as Endpoint<CmsContentField[], { type: 2 | 3 }>
export const material_library_video = '/api/v3/material/library/video' as Endpoint<{ list?: MaterialVideo[] }>
export const material_library_detail = '/api/v3/material/library/detail' as Endpoint<MaterialVideo, { code: string }>
export const material_save = '/api/v3/material/save' as Endpoint<null, VideoDraft>
export const material_delete = '/api/v3/material/delete' as Endpoint<null, { code: string }>
export const material_library_video_statistic =
  '/api/v3/material/library/video/statistic' as Endpoint<VideoReviewCounts>

// Dictionaries
export const dict_list = '/api/sys/dict/list' as Endpoint<DictEntry[]>

// Products and listings
export const shop_products = '/api/product/list' as Endpoint<Product[]>
export const product_detail = '/api/product/detail' as Endpoint<ProductDetail>
export const product_skus = '/api/product/sku' as Endpoint<Sku[]>
export const product_sku_params = '/api/product/skuParam' as Endpoint<SkuParam[]>
export const product_categories = '/api/category/list' as Endpoint<ProductCategory[]>
export const recommended_categories = '/api/category/recommend' as Endpoint<{ id: number; name: string }[]>
/** Adds a product to the user's favourites, or removes it. */
export const collect_save = '/api/collect' as Endpoint<null, { bindId: Id; type: ShareInfoType }>
export const collect_products = '/api/collect/product' as Endpoint<Product[]>
/** Adds a product to the user's browsing history. */
export const footprint_save = '/api/footprint' as Endpoint<null, { bindId: Id; type: ShareInfoType }>
export const footprint_products = '/api/footprint/product' as Endpoint<VisitedProduct[]>
export const special_list = '/api/special/list' as Endpoint<SpecialTopic[]>
export const special_detail = '/api/special/detail' as Endpoint<SpecialTopic, { id: Id }>
/** Reports the visit of a page, for the operator's statistics. */
export const browse_save = '/api/browse' as Endpoint<null, Visit>
/** URL of a picture with a mini program code that opens a page. */
export const program_code = '/api/program/codev' as Endpoint<string>
export const product_reviews = '/api/sysScore/getList' as Endpoint<{ list?: SysScore[] }>
export const product_review_statistics = '/api/sysScore/statisticsScore' as Endpoint<ReviewStatistics>
/** `small_shop_activities` has the same path, but other request fields. */
export const small_shop_products = '/api/shopProduct/list' as Endpoint<Product[]>
export const small_shop_activities = '/api/shopProduct/list' as Endpoint<{ list?: SmallShopActivity[] }, SmallShopQuery>
export const small_shop_add = '/api/shopProduct/save' as Endpoint<null, { productId: Id; type: OrderType }>
export const small_shop_is_open = '/api/shopBase/isOpenShop' as Endpoint<boolean>
export const library_freight = '/api/v3/recordLibrary/freight' as Endpoint<AppraisalShippingCosts>
/** Creates a listing. */
export const supplier_product_save = '/api/v3/supplierProduct' as Endpoint<null, ListingDraft>
/** Changes a listing. */
export const supplier_productupdateV2 = '/api/v3/supplierProduct/updateV2' as Endpoint<null, ListingDraft>
/** Deletes a listing. `id` is the product id, not the listing id. */
export const supplier_product_update = '/api/v3/supplierProduct/update' as Endpoint<null, { id: Id; isDeleted: 1 }>
export const supplier_product_list = '/api/v3/supplierProduct/list' as Endpoint<ListingRow[]>
export const supplier_product_lately = '/api/v3/supplierProduct/lately' as Endpoint<unknown>
export const supplier_product_count = '/api/v3/supplierProduct/count' as Endpoint<unknown>
export const supplier_product_info = '/api/v3/supplierProduct/info' as Endpoint<StoredListing, { id: Id }>
export const api_supplierProduct_saveSupplier = '/api/v3/supplierProduct/saveSupplier' as Endpoint<null, SupplierDraft>
export const library_product_list = '/api/v3/product/list' as Endpoint<unknown>
export const product_list = '/api/v3/product/list' as Endpoint<unknown>
export const library_product_lately = '/api/v3/product/lately' as Endpoint<unknown>
export const product_save = '/api/v3/product' as Endpoint<unknown>
export const product_update = '/api/v3/product/update' as Endpoint<unknown>
export const product_count = '/api/v3/product/count' as Endpoint<unknown>

// Price offers
export const bargaining_send = '/api/v3/bargaining/send' as Endpoint<null, OfferDraft>
export const bargaining_agree = '/api/v3/bargaining/agree' as Endpoint<null, { id: Id }>
export const bargaining_refuse = '/api/v3/bargaining/refuse' as Endpoint<null, { id: Id }>
export const bargaining_list = '/api/v3/bargaining/list' as Endpoint<{ list?: PriceOffer[] }, OfferFilter>
/** The path needs the offer id: append it with `endpointWithId`. */
export const bargaining_delete = '/api/v3/bargaining/' as Endpoint<null>

// Purchase on behalf
export const libraryPurchase_save = '/api/v3/libraryPurchase/save' as Endpoint<null, PurchaseDraft>
export const libraryPurchase_update = '/api/v3/libraryPurchase/update' as Endpoint<null, PurchaseChange>
export const libraryPurchase_list = '/api/v3/libraryPurchase/list' as Endpoint<
  PurchaseRequest[],
  { page: number; limit: number; userId?: Id; state: number }
>
export const libraryPurchase_count = '/api/v3/libraryPurchase/count' as Endpoint<unknown>
export const libraryPurchase_delete = '/api/v3/libraryPurchase/delete' as Endpoint<null, { id: Id }>
/** Creates the order with which the user pays for a purchase request, and returns its id. */
export const library_purchase_createOrder = '/api/v3/libraryPurchase/createOrder' as Endpoint<
  Id,
  { id: Id; couponUserId?: Id }
>
/** Coupons for the service fee of a purchase request. */
export const coupon_purchase = '/api/coupon/purchase' as Endpoint<Coupon[]>

// Cart and checkout
/** All products in the cart or, with `ids`, those that are being checked out. */
export const purchase_list = '/api/purchase/list' as Endpoint<CartLine[]>
export const purchase_count = '/api/purchase/count' as Endpoint<number>
export const purchase_add = '/api/purchase/cart' as Endpoint<null, Purchase>
/** Creates cart lines for a purchase without the cart, and returns their ids, comma-separated. */
export const purchase_buy = '/api/purchase/direct/buy' as Endpoint<string, Purchase>
export const purchase_quantity = '/api/purchase/quantity' as Endpoint<null, Pick<CartLine, 'id' | 'skuId' | 'quantity'>>
export const purchase_delete = '/api/purchase/deletes' as Endpoint<null, { ids: string }>
export const purchase_freight = '/api/purchase/freightForVk' as Endpoint<ShippingCost>
export const appraisal_fee = '/api/v3/recordLibrary/appraisalFeeForVk' as Endpoint<AppraisalFee>
export const offline_balance = '/api/order/userInformation' as Endpoint<OfflineBalance>
export const points_balance = '/api/integral/returnIntegral' as Endpoint<number>
export const order_create = '/api/order/saveForVk' as Endpoint<Id, OrderRequest>

// Points
export const points_total = '/api/integral/totalIntegral' as Endpoint<PointsTotal>
/** Entries of a month, which `dataTime` specifies, such as "2024-03". */
export const points_log = '/api/integral/list' as Endpoint<PointsLedgerEntry[]>
export const points_rules = '/api/integral/config' as Endpoint<PointsRule[]>

// Coupons
export const coupon_centre = '/api/coupon/list' as Endpoint<Coupon[]>
export const coupons_of_product = '/api/coupon/listV2' as Endpoint<Coupon[]>
export const coupon_user = '/api/coupon/user' as Endpoint<
  Coupon[],
  { page: number; limit: number; couponState: CouponState }
>
/** The user claims a coupon. */
export const coupon_receive = '/api/coupon/receive' as Endpoint<null, { id: Id }>
/** The user's coupons, for the products that are being checked out. */
export const coupons_for_lines = '/api/v3/coupon/use' as Endpoint<Coupon[]>

// Delivery addresses
export const address_list = '/api/address/list' as Endpoint<{ list?: Address[] }>
export const address_get = '/api/address/get' as Endpoint<Address, { id: Id }>
export const address_default = '/api/address/default' as Endpoint<Address>
/** Same as `address_default`, for the checkout. */
export const address_get_default = '/api/address/get/default' as Endpoint<Address>
export const address_set_default = '/api/address/set/default' as Endpoint<null, { id: Id }>
export const address_save = '/api/address/save' as Endpoint<Address, AddressDraft>
export const address_delete = '/api/address/delete' as Endpoint<null, { id: Id }>

// Orders, shipping, appraisal and after-sales
export const order_list = '/api/order/list' as Endpoint<Order[]>
export const order_detail = '/api/order/detail' as Endpoint<Order>
/** Same as `order_detail`, for the companion mini program. */
export const order_detail_v2 = '/api/order/v2/detail' as Endpoint<Order>
export const order_cancel = '/api/order/cancel' as Endpoint<null, { id: Id }>
/** Removes a cancelled order from the list of the buyer (`type` 1) or of the seller (`type` 2). */
export const order_delete = '/api/order/deleteForVk' as Endpoint<null, { id: Id; type: 1 | 2 }>
/** The buyer reminds the seller to ship the order. */
export const order_reminder = '/api/order/reminderOrder' as Endpoint<null, { orderId: Id }>
/** Confirms that the buyer has received the whole order. */
export const order_receiving = '/api/order/receiving' as Endpoint<null, { id: Id }>
export const parcel_receiving = '/api/order/newReceiving' as Endpoint<null, { id: Id }>
export const order_parcels = '/api/order/deliverExtend' as Endpoint<Shipment[], { id: Id }>
export const parcel_detail = '/api/deliver/detail' as Endpoint<LogisticsDetail>
/** The user's completed orders, for the list of records that the user has bought. */
export const myLibrary_order = '/api/order/myLibrary' as Endpoint<Order[]>
export const invoice_list = '/api/invoice/list' as Endpoint<{ list?: Invoice[] }, InvoiceQuery>
/** Tracking details of a parcel to the appraisal centre. */
export const order_appraisal_deliver = '/api/v3/appraisal/deliver/detail' as Endpoint<LogisticsDetail>
/** Parcels in appraisal that the user has bought or, with the field `userId`, sold. */
export const order_appraisal_page = '/api/v3/appraisal/deliver/page' as Endpoint<{ list?: ShipmentWithOrder[] }>
/** The buyer accepts the result of an appraisal. */
export const appraisal_deliver_agree = '/api/v3/appraisal/deliver/agree' as Endpoint<null>
export const appraisal_deliver_refuse = '/api/v3/appraisal/deliver/refuse' as Endpoint<null>
export const refund_reasons = '/api/orderRefund/refundReason' as Endpoint<RefundOptions>
export const refund_save = '/api/orderRefund/save' as Endpoint<null, RefundDraft>
export const refund_update = '/api/orderRefund/update' as Endpoint<null, RefundUpdate>
export const refund_detail = '/api/orderRefund/detail' as Endpoint<OrderRefund, { id: Id }>
export const refund_cancel = '/api/orderRefund/cancel' as Endpoint<null, { refundId: Id }>
export const return_address = '/api/supplierDeliver/supplierReturnAddress' as Endpoint<
  ReturnAddress[],
  { returnId: Id }
>
/** Removes a refunded order from the buyer's list. */
export const refunded_order_delete = '/api/order/delete' as Endpoint<null, { id: Id }>
/** After-sales requests of the buyer. */
export const api_orderRefund_page = '/api/orderRefund/page' as Endpoint<{ list?: OrderRefund[] }>

// Orders from the seller's side
export const order_sell_list = '/api/order/sell/list' as Endpoint<Order[]>
/** Parcels of the signed-in seller, in one state or, with an `orderId`, in one order. */
export const order_deliver_list = '/api/v3/order/deliver/pageNew' as Endpoint<{ list?: SoldParcel[] }>
export const order_deliver_detail = '/api/v3/order/deliver/appraisal/detail' as Endpoint<ParcelDetail, { id: Id }>
/** The seller has shipped a parcel to the buyer. */
export const order_deliver_send = '/api/v3/order/deliver/send' as Endpoint<null, ParcelShipping>
/** The seller has shipped a parcel to the appraisal centre. */
export const order_deliver_save = '/api/v3/appraisal/deliver/save' as Endpoint<null, ParcelShipping>
/**
 * Moves units to a new parcel. The request contains the parcel as it was loaded, with `currentQuantity` added to the
 * lines from which units are moved.
 */
export const order_deliver_split = '/api/v3/order/deliver/split' as Endpoint<null>
/** Address of the appraisal centre, or null if the order doesn't include an appraisal. */
export const order_returnAddress = '/api/order/returnAddress' as Endpoint<ReturnAddress, { orderId: Id }>
/** List of couriers. */
export const refund_express = '/api/orderRefund/refundExpress' as Endpoint<RefundOption[]>
/** After-sales requests for the seller's products. */
export const orderRefund_sell_page = '/api/orderRefund/sell/page' as Endpoint<{ list?: OrderRefund[] }>
/** Latest after-sales request of an order. */
export const refund_of_order = '/api/orderRefund/queryRefund' as Endpoint<OrderRefund, { orderId: Id }>
/** Latest after-sales request of an order, with its history. */
export const refund_history = '/api/orderRefund/refundDataShow' as Endpoint<RefundHistory, { orderId: Id }>
export const store_refund_detail = '/api/v3/store/refund/detail' as Endpoint<StoreRefundDetail, { id: Id }>
/** The seller or store approves or refuses an after-sales request. */
export const refund_apply = '/api/orderRefund/apply' as Endpoint<null, RefundDecision>
/** The seller or store accepts or refuses the returned goods. */
export const refund_goods = '/api/orderRefund/goodRefund' as Endpoint<null, RefundDecision>
export const refund_pay = '/api/orderRefund/order/refund' as Endpoint<null, RefundPayment>
/** The store refuses to pay a refund. */
export const refund_pay_refuse = '/api/orderRefund/refundPay' as Endpoint<null>

// Store staff
export const store_orders = '/api/order/merchant/list' as Endpoint<Order[]>
export const store_refunds = '/api/v3/store/refund/page' as Endpoint<{ list?: StoreRefundRow[] }>
export const store_statistics = '/api/order/statistics' as Endpoint<StoreStatistics, { shopId?: Id; merchantId?: Id }>
/** Marks an order as shipped or picked up. Returns 1 on success. */
export const order_confirm = '/api/order/confirm' as Endpoint<number, OrderShipping>
export const order_print = '/api/merchant/printOrderInfo' as Endpoint<{ msg?: string }, { id: Id }>
export const pickup_notice = '/api/wxmes/send' as Endpoint<null, { orderId: Id; bsusinessType: number }>

// Sellers and their earnings
/** Seller account of the signed-in user, or null if there is none. */
export const supplier_get = '/api/supplier/getSupplier' as Endpoint<Supplier>
export const supplier_detail = '/api/supplier/detail' as Endpoint<SupplierDetail, { id: Id }>
export const user_sellerMsg = '/api/user/sellerMsg' as Endpoint<SellerProfile>
export const seller_earnings = '/api/user/earnings' as Endpoint<SellerEarnings>
export const seller_earningsList = '/api/user/earningsList' as Endpoint<{ list?: EarningsRecord[] }>
export const seller_user_exemptCoupon = '/api/user/exemptCoupon' as Endpoint<ExemptCoupon[]>
export const seller_sellerUseCoupon = '/api/v3/sellerUseCoupon' as Endpoint<null, { orderId: Id; couponIds: number[] }>
/** Whether the seller can still use fee coupons for the order. */
export const seller_isUseCoupon = '/api/isUseCoupon' as Endpoint<boolean, { orderId: Id }>
export const supplier_user = '/api/v3/su/settlement/getSaUser' as Endpoint<unknown>
export const supplier_save_info = '/api/v3/su/settlement/save' as Endpoint<unknown>
export const supplier_model = '/api/v3/su/settlement/getModel' as Endpoint<unknown>

// Onboarding, certification and split payment
// The endpoints for applications return null if the user has never applied.
export const authentication_info = '/api/v3/authentication/info' as Endpoint<CertificationApplication, { type: Id }>
export const authentication_save = '/api/v3/authentication/save' as Endpoint<null, CertificationDraft>
export const api_merchant_settled_save = '/api/v3/merchant/settled' as Endpoint<null, SettleApplication>
export const api_merchant_settled_info = '/api/v3/merchant/settled/info' as Endpoint<SettleInfo, { supplierId: Id }>
export const api_merchant_settled_authList = '/api/v3/merchant/settled/authList' as Endpoint<{ id: Id }[]>
export const api_settled_channelList = '/api/v3/merchant/settled/channelList' as Endpoint<PaymentChannel[]>
export const api_lakala_area = '/api/lakala/area/all' as Endpoint<CodeNode[]>
export const api_lakala_bank = '/api/lakala/bank' as Endpoint<BankBranch[], BankBranchFilter>
export const api_lakala_bank_area = '/api/lakala/bank/area/all' as Endpoint<CodeNode[]>
export const api_lakala_category = '/api/lakala/category/all' as Endpoint<CodeNode[]>
export const pay_split_getParams = '/api/lakala/getParams' as Endpoint<PartnerTerms>
export const pay_split_apply_info = '/api/v3/pay/split/apply/info' as Endpoint<SplitApplication, { supplierId: Id }>
export const pay_split_apply_saveOrUpdate = '/api/v3/pay/split/apply/saveOrUpdate' as Endpoint<
  null,
  Partial<SplitApplication>
>

// Sign-in and phone binding
export const sms_login = '/api/sms/login' as Endpoint<null>
export const mobile_login = '/api/mobileLogin' as Endpoint<UserInfo, { mobile: string; code: string }>
export const wechat_login = '/api/wxapp/login' as Endpoint<UserInfo>
export const sms_bind_mobile = '/api/send/bind/mobile' as Endpoint<null>
export const mobile_bind_mobile = '/api/bind/mobile' as Endpoint<UserInfo, { mobile: string; code: string }>
export const profile_login = '/api/login' as Endpoint<UserInfo>
/** Stores the referrer of a WeChat user who hasn't signed in yet. */
export const visitor_login = '/api/v2/login' as Endpoint<null, { code: string; parentId?: string; merchantId?: Id }>
export const wechat_mobile = '/api/weixin/mobile' as Endpoint<{ mobile?: string }>
export const api_sms_login = sms_login
export const api_code_login = '/api/web/codeLogin' as Endpoint<UserInfo, { phone: string; code: string }>
export const api_account_login = '/api/web/accountLogin' as Endpoint<UserInfo, { account: string; password: string }>
export const logout = '/api/logout' as Endpoint<null>
/** Deletes the account and all its data. */
export const cancellation = '/api/cancellation' as Endpoint<null>
export const user_info = '/api/user/info' as Endpoint<OwnProfile>
export const user_save = '/api/user/save' as Endpoint<null, UserProfile>

// The user centre
export const user_centre = '/api/user/my' as Endpoint<UserCentreInfo>
export const member_status = '/api/user/levelDetails' as Endpoint<MemberStatus>
export const member_levels = '/api/levelStrategy/userLevelList' as Endpoint<MemberLevel[]>
/** Memberships that the user can buy. `level` is the grade of the membership level. */
export const member_plans = '/api/levelStrategy/list' as Endpoint<MemberPlan[], { level: number }>

// Endpoints used in all parts of the app
export const access_token = '/api/access_token' as Endpoint<string>
export const upload_file = '/api/upload' as Endpoint<{ src: string }>
export const config_get = '/api/config' as Endpoint<ServerConfig>
/** Text that the operator has entered for the key `type`, such as the privacy policy. */
export const params_value = '/api/params/value' as Endpoint<string>
/** User agreement, HTML. */
export const protocol = '/api/protocol' as Endpoint<string>
export const about_as = '/api/aboutAs' as Endpoint<AboutShop>
/** Banners for a position in the app (`code`) or in a group of banners (`groupId`). */
export const banner_list = '/api/banner' as Endpoint<Banner[], { code: string } | { groupId: Id }>
export const area_list = '/area/list' as Endpoint<RegionNode[]>
/** Registers the device for push messages. */
export const equipment_save = '/api/equipmentCode/save' as Endpoint<null, { userType: 1; equipmentCode: string }>
/** Whether the signed-in user has done what a `Behavior` describes, such as accepted an agreement. */
export const behavior_is = '/api/v3/get' as Endpoint<boolean>
export const code_params = '/api/code/params' as Endpoint<ProgramCode>
/** Forwards a request to another service of the operator: `uri` is the path there, `body` contains the fields. */
export const application_public = '/api/v3/application/public' as Endpoint<
  unknown,
  { uri: string; code: string; body: object }
>
export const score_save = '/api/sysScore/save' as Endpoint<null, RatingDraft>
export const score_delete = '/api/sysScore/deleteByUniqueId' as Endpoint<null, { uniqueId: Id }>
export const material_library = '/api/v3/material/library' as Endpoint<{ list?: MaterialVideo[] }>

// Stores
export const merchant_default_store = '/api/merchant/getIsdefault' as Endpoint<Merchant>
export const merchant_detail = '/api/merchant/detail' as Endpoint<Partial<Merchant>>
export const merchant_last_used = '/api/merchant/default' as Endpoint<Partial<Merchant>>
export const merchant_list = '/api/merchant/getMerchantList' as Endpoint<Merchant[]>
export const merchant_search = '/api/merchant/listV2' as Endpoint<Merchant[]>

// Payments
export const order_pay = '/api/order/weixin/pay' as Endpoint<PayResponse, OrderPayment>
export const order_check = '/api/order/check' as Endpoint<PaymentResult, { id: Id }>
/** Same as `order_pay`, for the companion mini program. */
export const order_pay_v2 = '/api/order/v2/weixin/pay' as Endpoint<PayResponse, ProgramPayment>
/** Same as `order_check`, for the companion mini program. */
export const order_check_v2 = '/api/order/v2/check' as Endpoint<PaymentResult, { id: Id }>
export const member_pay = '/api/members/weixin/pay' as Endpoint<PayResponse, MemberPayment>
/** Same as `member_pay`, for the companion mini program. */
export const member_pay_v2 = '/api/members/v2/weixin/pay' as Endpoint<PayResponse, ProgramPayment>
export const member_check = '/api/rrLogs/check' as Endpoint<PaymentResult, MemberPaymentCheck>
export const share_record = '/api/recordShare' as Endpoint<null, ShareRecord>
export const membership_buy = '/api/levelStrategy/buyNowStrategy' as Endpoint<
  { id: Id; status: number },
  MembershipPurchase
>

// Wallet
export const wallet_summary = '/api/rrLogs/extendNew' as Endpoint<WalletSummary>
export const wallet_logs = '/api/rrLogs/balanceLogs' as Endpoint<BalanceLog[], LedgerQuery>
export const recharge_rules = '/api/rrLogs/list' as Endpoint<RechargeRule[]>
export const recharge_create = '/api/rrLogs/rechargeDecision' as Endpoint<Id, Recharge>
/** Returns 0 on success. */
export const card_activate = '/api/rrLogs/activationCard' as Endpoint<number, CardActivation>

// Earnings and withdrawals
export const earnings_summary = '/api/rrLogs/profit' as Endpoint<EarningsSummary>
export const withdraw = '/api/withdraw' as Endpoint<null, { money: Money }>
export const withdraw_list = '/api/withdraw/list' as Endpoint<WithdrawRecord[]>
export const settlement_account = '/api/v3/settlement/info' as Endpoint<SettlementAccount>
export const settlement_save = '/api/v3/settlement/create' as Endpoint<null, NewSettlementAccount>
export const bank_card_save = '/api/bank/save' as Endpoint<null, BankCard>

// Text recognition
export const recognise_id_card = '/baiduAI/ocrIdcard' as Endpoint<RecognisedIdCard, IdCardPicture>
export const recognise_licence = '/baiduAI/ocrBusinessLicense' as Endpoint<RecognisedLicence, { imgUrl: string }>
export const recognise_bank_card = '/baiduAI/bank' as Endpoint<RecognisedBankCard, { imgUrl: string }>

// Distribution programme
export const distribution_config = '/api/distribution/config' as Endpoint<DistributionConfig>
export const distribution_apply = '/api/distribution/apply?v=1.6' as Endpoint<null, DistributorApplication>
/** The user joins without an application. Only possible if `distributionApply` in `DistributionConfig` is 0. */
export const distribution_join = '/api/distribution/applymap' as Endpoint<null, { distributionApply: Id }>
export const distribution_info = '/api/distribution/info?v=1.2' as Endpoint<DistributorInfo>
export const partner_count = '/api/distribution/partner/count' as Endpoint<PartnerCount>
export const partner_list = '/api/distribution/partner' as Endpoint<{ list?: TeamMember[] }, ReferredCustomerFilter>
export const sales_summary = '/api/distribution/achievementCount' as Endpoint<SalesSummary>
export const sales_list = '/api/distribution/distributionOrderList' as Endpoint<CommissionOrder[], { type?: number }>
export const deal_list = '/api/distribution/income' as Endpoint<CommissionOrder[]>
export const settlement_list = '/api/distribution/incomeV2' as Endpoint<CommissionOrder[], SettlementFilter>
/** Returns the total amount, either directly or in the field `data`. */
export const settlement_total = '/api/distribution/incomeCountMoney' as Endpoint<
  Money | { data?: Money },
  SettlementFilter
>
export const distribution_products = '/api/distribution/getDistributionProduct' as Endpoint<
  DistributionProduct[],
  { timeType?: number; title?: string }
>
export const shop_service_fees = '/api/shopServiceFee/list' as Endpoint<{ list?: ShopServiceFee[] }>

// Help centre and feedback
export const help_center = '/api/help/center' as Endpoint<HelpItem[]>
export const help_detail = '/api/help/detail' as Endpoint<string, { id: Id }>
export const help_detail_v2 = '/api/help/detailV2' as Endpoint<ContentArticle, { code: string }>
export const content_list = '/api/content/list' as Endpoint<ContentArticle[]>
export const content_detail = '/api/content/detail' as Endpoint<ContentArticle, { id: Id }>
export const feedback_save = '/api/feedback' as Endpoint<null, Feedback>

// Service messages
export const message_templates = '/api/wxmes/querylist' as Endpoint<MessageTemplate[]>
/** Id in WeChat of a single message template. */
export const message_template_id = '/api/v3/msg/getProgramTemplate' as Endpoint<string>

// Activities
export const activity_list = '/api/activity/list' as Endpoint<ActivityProduct[], ActivityListQuery>
/** Same as `activity_list`, for bargains and teams. */
export const activity_list_new = '/api/activity/listNew' as Endpoint<{ list?: ActivityProduct[] }, ActivityListQuery>
export const activity_detail = '/api/activity/detail' as Endpoint<MaybeActivity, ActivityQuery>
/** Same as `activity_detail`, for bargains and teams. */
export const activity_detail_new = '/api/activity/detailNew' as Endpoint<
  MaybeActivity,
  ActivityQuery & { type: ActivityType }
>
export const activity_remind = '/api/activity/remind' as Endpoint<null, { activityId: Id }>
export const activity_reminders = '/api/activity/remind/list' as Endpoint<ActivityProduct[]>
export const activity_remind_cancel = '/api/activity/cancel/remind' as Endpoint<null, { id: Id }>
export const activity_participation = '/api/activity/participationActivity' as Endpoint<
  Participation,
  ParticipationQuery
>
/** Returns the id of the new activity record or, if the request cuts the price of a bargain, the amount cut. */
export const activity_record_save = '/api/activity/carterActivityPurchaseRecords' as Endpoint<
  Id | Money,
  ActivityRecordRequest
>
export const bargain_detail = '/api/activity/bargainPriceDetail' as Endpoint<BargainDetail, ActivityRecordQuery>
export const team_detail = '/api/activity/groupDetail' as Endpoint<TeamDetail, ActivityRecordQuery>
/** Id of the order that the signed-in user has placed at the price of the bargain, if there is one. */
export const bargain_order = '/api/activity/toPay' as Endpoint<Id, { aprId: Id; type: ActivityType }>
/** Number of participants in a bargain activity. */
export const bargain_people = '/api/activity/bargainingCount' as Endpoint<
  number,
  { acpId?: Id; actId: Id; productId: Id }
>
/** Number of participants in a team activity. `aprId` is the id of the activity product here. */
export const team_people = '/api/activity/groupCount' as Endpoint<number, { aprId?: Id }>
/** Activity products for which the signed-in user has an open bargain. */
export const bargains_own = '/api/activity/userActivityData' as Endpoint<
  ActivityProduct[],
  { state: 0; type: ActivityType }
>
/** Whether the user is a new customer. Cancelled orders don't count. */
export const order_is_new = '/api/order/isnew' as Endpoint<'true' | 'false'>

// Prescription medicine
/** Doctor and common diseases, from the hospital's server. */
export const hospital_info = '/api/userDrugPeople/getSaprelAndDoctor' as Endpoint<{
  doctor?: HospitalPart
  saprel?: HospitalPart
}>
export const order_drugs = '/api/orderdurg/drugorder' as Endpoint<{ drugs?: OrderDrug[] }, { orderId: Id }>
export const drug_user_list = '/api/userDrugPeople/list' as Endpoint<DrugUser[]>
export const drug_user_get = '/api/userDrugPeople/get' as Endpoint<DrugUser, { id: Id }>
export const drug_user_save = '/api/userDrugPeople/save' as Endpoint<null, DrugUserDraft>
export const drug_user_delete = '/api/userDrugPeople/delete' as Endpoint<null, { id: Id }>
export const consultation_form = '/api/userDrugPeople/updateODU' as Endpoint<null, ConsultationForm>
/**
 * Sends the JSON text of a `QuestionnaireReport`. The response contains the credentials for the chat only if the user
 * has answered the questions.
 */
export const consultation_report = '/api/userDrugPeople/simple' as Endpoint<ChatAccess, { from: string }>
/** Number of patients waiting for the doctor. */
export const consultation_queue = '/api/userDrugPeople/getNumber' as Endpoint<number, { doctorId: Id }>
/** Reports a message that the user has sent to the doctor. */
export const consultation_said = '/api/userDrugPeople/setCommunication' as Endpoint<
  null,
  { communicationId: string; content: string; orderId: Id }
>
export const prescription_check = '/api/orderdurg/drugStatus' as Endpoint<
  PrescriptionCheck,
  { orderId: Id; drugNo: string }
>

// Live rooms
export const live_list = '/api/live/list' as Endpoint<LiveRoom[], { page: number; limit: number }>
export const live_play_back = '/api/live/playBack' as Endpoint<
  LiveRecording[],
  { page: number; limit: number; room_id: Id }
>
