import { Activities } from './activities/activities'
import { ActivityRecords } from './activities/activityRecords'
import { addSampleActivityRecords } from './activities/samples/activityRecords'
import { addSampleReminders } from './activities/samples/reminders'
import { addSampleActivities } from './activities/samples/activities'
import { Scheduler } from './scheduler'
import { Catalogue } from './catalogue/catalogue'
import { EditNotices } from './catalogue/editNotices'
import { Ratings } from './catalogue/ratings'
import { addSampleCatalogue } from './catalogue/samples/catalogue'
import { addSampleContributions } from './catalogue/samples/contributions'
import { addSampleMarket } from './catalogue/samples/market'
import { addRankingSummaries } from './catalogue/samples/news'
import { addSampleUserArticles } from './catalogue/samples/ownNews'
import { addPublishedArticles } from './catalogue/samples/publishedNews'
import { addSampleRatings } from './catalogue/samples/ratings'
import { sampleVideos } from './catalogue/samples/videos'
import { VersionSales } from './catalogue/versionSales'
import { Community } from './community/community'
import { addSampleCommunity } from './community/samples/community'
import { addReceivedComments } from './community/samples/received'
import { Orders } from './orders/orderTable'
import { Payments } from './orders/payments'
import { addLaterSampleOrders, addSampleOrders } from './orders/samples/orders'
import { addSamplePayments } from './orders/samples/payments'
import { Listings } from './selling/listings'
import { addSampleListings } from './selling/samples/listings'
import { sampleOnboarding } from './selling/samples/onboarding'
import { SeenSales } from './selling/seenSales'
import { addSellerCoupons } from './selling/samples/sellerCoupons'
import { addSampleSales } from './selling/samples/sales'
import { Carts } from './shop/carts'
import { Consultations } from './pharmacy/consultations'
import { Patients } from './pharmacy/patients'
import { Coupons } from './shop/coupons'
import { Offers } from './shop/offers'
import { Products } from './shop/products'
import { addSampleCart } from './shop/samples/carts'
import { addSampleCoupons, couponDefinitions } from './shop/samples/coupons'
import { addSampleOffers } from './shop/samples/offers'
import { addProductReviews, addUserReviews } from './shop/samples/productReviews'
import { sampleProducts } from './shop/samples/products'
import { addSampleSmallShop } from './shop/samples/smallShops'
import { sampleStores } from './shop/samples/stores'
import { Stores } from './shop/stores'
import { addSampleVisits } from './shop/samples/visits'
import { PurchaseRequests } from './shop/purchaseRequests'
import { addSampleRequests } from './shop/samples/purchaseRequests'
import { Visits } from './shop/visits'
import { Table } from './table'
import { Accounts } from './users/accounts'
import { Addresses } from './users/addresses'
import { Marks } from './users/marks'
import { Members } from './users/members'
import { addSampleAddresses } from './users/samples/addresses'
import { sampleMembership } from './users/samples/members'
import { addSampleProfiles } from './users/samples/profiles'
import { addSamplePeople, type People } from './users/samples/people'
import { VideoUploads } from './videos/videoUploads'
import { RechargeCards } from './wallet/cards'
import { Ledger } from './wallet/ledger'
import { addSampleCommissions, addSampleCustomers } from './wallet/samples/customers'
import { addSampleWithdrawals } from './wallet/samples/withdrawals'
import { addSampleMoney, sampleCards } from './wallet/samples/money'
import { Withdrawals } from './wallet/withdrawals'
import type { SharedSamples, World } from './world'

/** Generated only once, because it takes long. Every server starts with a copy. */
let sharedSamples: SharedSamples | undefined

function createSharedSamples(accounts: Accounts, people: People): SharedSamples {
  const samples = {
    accounts,
    catalogue: new Catalogue(),
    ratings: new Ratings(),
    community: new Community(),
    marks: new Marks(),
    versionSales: new VersionSales(),
  }
  addSampleCatalogue(samples, people)
  addSampleRatings(samples, people)
  addSampleMarket(samples, people)
  const products = sampleProducts(samples, people)
  addProductReviews(samples, products, people)
  addUserReviews(samples, products, people)
  addSampleCommunity({ ...samples, products }, people)
  addSampleContributions(samples, people)
  return { ...samples, products }
}

export function createWorld(): World {
  const accounts = new Accounts()
  const people = addSamplePeople(accounts)
  const userId = people.sampleUserId
  sharedSamples ??= createSharedSamples(accounts, people)
  const catalogue = new Catalogue(sharedSamples.catalogue)
  const world: World = {
    accounts,
    catalogue,
    editNotices: new EditNotices(catalogue),
    ratings: new Ratings(sharedSamples.ratings),
    community: new Community(sharedSamples.community),
    marks: new Marks(sharedSamples.marks),
    versionSales: new VersionSales(sharedSamples.versionSales),
    stores: new Stores(sampleStores),
    products: new Products(sharedSamples.products),
    carts: new Carts(),
    addresses: new Addresses(),
    coupons: new Coupons(couponDefinitions),
    offers: new Offers(),
    activities: new Activities(),
    activityRecords: new ActivityRecords(),
    visits: new Visits(),
    purchaseRequests: new PurchaseRequests(),
    patients: new Patients(),
    consultations: new Consultations(),
    orders: new Orders(),
    scheduler: new Scheduler(),
    seenSales: new SeenSales(),
    sellerCoupons: new Table('免除券不存在'),
    members: new Members([[userId, sampleMembership]]),
    profiles: new Map(),
    hiddenSections: new Map(),
    onboarding: sampleOnboarding(accounts),
    certifications: new Map(),
    listings: new Listings(),
    videos: sampleVideos(accounts, people),
    news: new Table('该文章不存在或已删除'),
    uploads: new Map(),
    videoUploads: new VideoUploads(),
    payments: new Payments(),
    ledger: new Ledger(),
    withdrawals: new Withdrawals(),
    settlementAccounts: new Map(),
    rechargeCards: new RechargeCards(sampleCards),
  }
  addRankingSummaries(world.news, accounts, people)
  addSampleUserArticles(world.news, accounts.byId(userId)!)
  addReceivedComments(world, people)
  addPublishedArticles(world, people)
  addSamplePayments(world.payments, userId)
  addSampleMoney(world.ledger, userId)
  addSampleProfiles(world, people)
  addSampleAddresses(world.addresses, userId)
  addSampleCoupons(world.coupons, userId)
  addSampleCustomers(world, people)
  addSampleListings(world, people)
  addSampleSales(world, people)
  const firstSeller = accounts.ableToSignIn().find((it) => it.supplierId)!
  addSellerCoupons(world, firstSeller.id)
  addSampleOrders(world, userId)
  addSampleActivities(world)
  addSampleActivityRecords(world)
  addSampleReminders(world.marks, userId)
  addSampleCart(world, userId)
  addSampleOffers(world, people)
  addSampleCommissions(world, people)
  addSampleWithdrawals(world)
  addSampleVisits(world.visits, userId)
  addSampleRequests(world.purchaseRequests, userId)
  addSampleSmallShop(world)
  // Must come last, so that the numbers of the other sample orders don't change.
  addLaterSampleOrders(world, userId)
  return world
}
