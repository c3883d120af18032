import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { activityRoutes } from './activities/activityRoutes'
import { activityRecordRoutes } from './activities/activityRecordRoutes'
import { createEndpoints } from './endpoints'
import { catalogueRoutes } from './catalogue/catalogueRoutes'
import { contentRoutes } from './catalogue/contentRoutes'
import { contributionRoutes } from './catalogue/contributionRoutes'
import { newsRoutes } from './catalogue/newsRoutes'
import { ratingRoutes } from './catalogue/ratingRoutes'
import { commentRoutes } from './community/commentRoutes'
import { momentRoutes } from './community/momentRoutes'
import { noticeRoutes } from './community/noticeRoutes'
import { pollRoutes } from './community/pollRoutes'
import { topicRoutes } from './community/topicRoutes'
import { linkRoutes } from './links/linkRoutes'
import { liveRoutes } from './live/liveRoutes'
import { articleRoutes } from './operator/articleRoutes'
import { settingRoutes } from './operator/settingRoutes'
import { helpRoutes } from './operator/helpRoutes'
import { programCodePictureRoutes, programCodeRoutes } from './operator/programCodeRoutes'
import { regionRoutes } from './operator/regionRoutes'
import { serviceMessageRoutes } from './operator/serviceMessageRoutes'
import { storePageRoutes } from './operator/storePageRoutes'
import { afterSalesRoutes } from './orders/afterSalesRoutes'
import { cashierRoutes } from './orders/cashierRoutes'
import { checkoutRoutes } from './orders/checkoutRoutes'
import { invoiceRoutes } from './orders/invoices'
import { orderRoutes } from './orders/orderRoutes'
import { paymentRoutes } from './orders/paymentRoutes'
import { messagingRoutes } from './pharmacy/messagingRoutes'
import { pharmacyRoutes } from './pharmacy/pharmacyRoutes'
import { pictureRoutes } from './pictures/pictureRoutes'
import { recognitionRoutes } from './pictures/recognitionRoutes'
import { certificationRoutes } from './selling/certification'
import { storeOrderRoutes } from './selling/storeOrderRoutes'
import { documentRoutes } from './selling/documents'
import { earningsRoutes } from './selling/earningsRoutes'
import { listingRoutes } from './selling/listingRoutes'
import { onboardingRoutes } from './selling/onboardingRoutes'
import { refundReviewRoutes } from './selling/refundReviewRoutes'
import { saleRoutes } from './selling/saleRoutes'
import { sellerRoutes } from './selling/sellerRoutes'
import { couponRoutes } from './shop/couponRoutes'
import { offerRoutes } from './shop/offerRoutes'
import { reviewRoutes } from './shop/reviewRoutes'
import { productRoutes } from './shop/productRoutes'
import { purchaseRequestRoutes } from './shop/purchaseRequestRoutes'
import { purchaseRoutes } from './shop/purchaseRoutes'
import { smallShopRoutes } from './shop/smallShopRoutes'
import { storeRoutes } from './shop/storeRoutes'
import { visitRoutes } from './shop/visitRoutes'
import { accountRoutes, externalSignInRoutes } from './users/accountRoutes'
import { smsCodeFor, SAMPLE_MOBILE } from './users/accounts'
import { addressRoutes } from './users/addressRoutes'
import { followRoutes } from './users/followRoutes'
import { memberRoutes } from './users/memberRoutes'
import { profileRoutes } from './users/profileRoutes'
import { userCentreRoutes } from './users/userCentreRoutes'
import { videoServiceRoutes, videoUploadRoutes } from './videos/videoUploadRoutes'
import { distributionRoutes } from './wallet/distributionRoutes'
import { pointsRoutes } from './wallet/pointsRoutes'
import { walletRoutes } from './wallet/walletRoutes'
import { withdrawalRoutes } from './wallet/withdrawalRoutes'
import { createWorld } from './createWorld'

/** Creates a server with fresh sample data. */
export function createServer(): Hono {
  const app = new Hono()
  app.use(compress())
  const world = createWorld()
  const endpoints = createEndpoints(app, world)
  app.get('/api/access_token', (c) => c.json({ code: 0, msg: '', data: world.accounts.anonymousToken() }))
  accountRoutes(endpoints)
  externalSignInRoutes(endpoints)
  settingRoutes(endpoints)
  helpRoutes(endpoints)
  articleRoutes(endpoints)
  pharmacyRoutes(endpoints)
  contentRoutes(endpoints)
  storeRoutes(endpoints)
  programCodeRoutes(endpoints)
  catalogueRoutes(endpoints)
  contributionRoutes(endpoints)
  newsRoutes(endpoints)
  ratingRoutes(endpoints)
  paymentRoutes(endpoints)
  walletRoutes(endpoints)
  distributionRoutes(endpoints)
  pointsRoutes(endpoints)
  withdrawalRoutes(endpoints)
  recognitionRoutes(endpoints)
  productRoutes(endpoints)
  smallShopRoutes(endpoints)
  reviewRoutes(endpoints)
  visitRoutes(endpoints)
  purchaseRequestRoutes(endpoints)
  purchaseRoutes(endpoints)
  offerRoutes(endpoints)
  activityRoutes(endpoints)
  activityRecordRoutes(endpoints)
  addressRoutes(endpoints)
  couponRoutes(endpoints)
  checkoutRoutes(endpoints)
  orderRoutes(endpoints)
  invoiceRoutes(endpoints)
  userCentreRoutes(endpoints)
  followRoutes(endpoints)
  memberRoutes(endpoints)
  profileRoutes(endpoints)
  noticeRoutes(endpoints)
  sellerRoutes(endpoints)
  saleRoutes(endpoints)
  refundReviewRoutes(endpoints)
  storeOrderRoutes(endpoints)
  earningsRoutes(endpoints)
  listingRoutes(endpoints)
  onboardingRoutes(endpoints)
  certificationRoutes(endpoints)
  afterSalesRoutes(endpoints)
  regionRoutes(endpoints)
  serviceMessageRoutes(endpoints)
  momentRoutes(endpoints)
  commentRoutes(endpoints)
  pollRoutes(endpoints)
  topicRoutes(endpoints)
  liveRoutes(endpoints)
  videoUploadRoutes(endpoints)
  videoServiceRoutes(app, world)
  cashierRoutes(app, world)
  storePageRoutes(app)
  programCodePictureRoutes(app)
  pictureRoutes(app, world)
  messagingRoutes(app, world)
  documentRoutes(app)
  linkRoutes(app, world)
  app.notFound((c) => c.json({ message: '该接口尚未开放' }, 404))
  return app
}

/** Instance used in development and preview. The dev server reloads this module when its code changes. */
export const app = createServer()

// `vitePlugin.ts` prints the path and the hint at startup.
export { LINK_PAGE_PATH } from './links/links'
export const signInHint = `登录：手机号 ${SAMPLE_MOBILE}，验证码 ${smsCodeFor(SAMPLE_MOBILE)}（任何手机号都可以，验证码是它的后六位）；卖家 13800000002，门店店员 13800000003`
