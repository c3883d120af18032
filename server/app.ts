import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { codeFor, SAMPLE_MOBILE } from './accounts'
import { endpointsOf } from './answer'
import { accountRoutes, otherSignInRoutes } from './routes/account'
import { addressRoutes } from './routes/addresses'
import { afterSalesRoutes } from './routes/afterSales'
import { catalogueRoutes } from './routes/catalogue'
import { cashierRoutes } from './routes/cashier'
import { checkoutRoutes } from './routes/checkout'
import { commentRoutes } from './routes/comments'
import { contentRoutes } from './routes/content'
import { couponRoutes } from './routes/coupons'
import { frameRoutes } from './routes/frame'
import { momentRoutes } from './routes/moments'
import { noticeRoutes } from './routes/notices'
import { orderRoutes } from './routes/orders'
import { paymentRoutes } from './routes/payment'
import { pictureRoutes } from './routes/pictures'
import { pollRoutes } from './routes/polls'
import { productReviewRoutes } from './routes/productReviews'
import { productRoutes } from './routes/products'
import { programCodePictures, programCodeRoutes } from './routes/programCodes'
import { purchaseRoutes } from './routes/purchases'
import { ratingRoutes } from './routes/ratings'
import { regionRoutes } from './routes/regions'
import { serviceMessageRoutes } from './routes/serviceMessages'
import { storePageRoutes } from './routes/storePage'
import { storeRoutes } from './routes/stores'
import { topicRoutes } from './routes/topics'
import { videoServiceRoutes, videoUploadRoutes } from './routes/videoUploads'
import { userCentreRoutes } from './routes/userCentre'
import { createWorld } from './world'

/** The stand-in server with a fresh copy of the sample data. */
export function createServer(): Hono {
  const app = new Hono()
  app.use(compress())
  const world = createWorld()
  const endpoints = endpointsOf(app, world)
  app.get('/api/access_token', (c) => c.json({ code: 0, msg: '', data: world.accounts.anonymousToken() }))
  accountRoutes(endpoints)
  otherSignInRoutes(endpoints)
  frameRoutes(endpoints)
  contentRoutes(endpoints)
  storeRoutes(endpoints)
  programCodeRoutes(endpoints)
  catalogueRoutes(endpoints)
  ratingRoutes(endpoints)
  paymentRoutes(endpoints)
  productRoutes(endpoints)
  productReviewRoutes(endpoints)
  purchaseRoutes(endpoints)
  addressRoutes(endpoints)
  couponRoutes(endpoints)
  checkoutRoutes(endpoints)
  orderRoutes(endpoints)
  userCentreRoutes(endpoints)
  noticeRoutes(endpoints)
  afterSalesRoutes(endpoints)
  regionRoutes(endpoints)
  serviceMessageRoutes(endpoints)
  momentRoutes(endpoints)
  commentRoutes(endpoints)
  pollRoutes(endpoints)
  topicRoutes(endpoints)
  videoUploadRoutes(endpoints)
  videoServiceRoutes(app, world)
  cashierRoutes(app, world)
  storePageRoutes(app)
  programCodePictures(app)
  pictureRoutes(app, world)
  app.notFound((c) => c.json({ message: '该接口尚未开放' }, 404))
  return app
}

/** The one that development uses; the module is loaded anew when its code changes. */
export const app = createServer()

export const signInHint = `登录：手机号 ${SAMPLE_MOBILE}，验证码 ${codeFor(SAMPLE_MOBILE)}（任何手机号都可以，验证码是它的后六位）`
