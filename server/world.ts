import type { News } from '../src/types/news'
import { Accounts } from './accounts'
import { addSampleAddresses } from './data/addresses'
import { addSampleCart } from './data/carts'
import { addSampleCatalogue } from './data/catalogue'
import { addSampleCommunity } from './data/community'
import { addSampleCoupons, couponOffers } from './data/coupons'
import { addSampleMarket } from './data/market'
import { addSampleOrders } from './data/orders'
import { addSamplePayments } from './data/payments'
import { addSamplePeople, type People } from './data/people'
import { addSampleRatings } from './data/ratings'
import { type Membership, sampleMembership } from './data/members'
import { addProductReviews } from './data/productReviews'
import { sampleProducts } from './data/products'
import { sampleStores } from './data/stores'
import { sampleNews } from './data/news'
import { type RecordVideo, sampleVideos } from './data/videos'
import { Addresses } from './state/addresses'
import { Agenda } from './state/agenda'
import { Carts } from './state/carts'
import { Catalogue } from './state/catalogue'
import { Community } from './state/community'
import { Coupons } from './state/coupons'
import { Marks } from './state/marks'
import { Orders, type Refund } from './state/orders'
import { Payments } from './state/payments'
import { Products } from './state/products'
import { Purse } from './state/purse'
import { Ratings } from './state/ratings'
import { Sales } from './state/sales'
import { Stores } from './state/stores'
import { Table } from './state/table'
import { VideoUploads } from './state/videoUploads'
import { Wallets } from './state/wallets'

/** Everything the stand-in server knows. It lives in memory; each server starts with the sample data. */
export interface World {
  accounts: Accounts
  catalogue: Catalogue
  ratings: Ratings
  community: Community
  marks: Marks
  sales: Sales
  stores: Stores
  products: Products
  carts: Carts
  addresses: Addresses
  coupons: Coupons
  orders: Orders
  refunds: Table<Refund>
  points: Purse
  /** What people have paid in at a store, in cents. */
  offlineMoney: Purse
  agenda: Agenda
  members: Map<number, Membership>
  videos: RecordVideo[]
  news: News[]
  /** Uploaded pictures by their path. */
  uploads: Map<string, File>
  videoUploads: VideoUploads
  payments: Payments
  wallets: Wallets
}

/** The parts that take long to fill. What they hold is replaced and never changed, so a copy of them costs next to nothing. */
export type Samples = Pick<World, 'accounts' | 'catalogue' | 'ratings' | 'community' | 'marks' | 'sales'>
export type Filled = Samples & Pick<World, 'products'>
let filled: Filled | undefined

function fill(accounts: Accounts, people: People): Filled {
  const samples = {
    accounts,
    catalogue: new Catalogue(),
    ratings: new Ratings(),
    community: new Community(),
    marks: new Marks(),
    sales: new Sales(),
  }
  addSampleCatalogue(samples, people)
  addSampleRatings(samples, people)
  addSampleMarket(samples, people)
  const products = sampleProducts(samples, people)
  addProductReviews(samples, products, people)
  addSampleCommunity({ ...samples, products }, people)
  return { ...samples, products }
}

export function createWorld(): World {
  const accounts = new Accounts()
  const people = addSamplePeople(accounts)
  const userId = people.sampleUser
  filled ??= fill(accounts, people)
  const world: World = {
    accounts,
    catalogue: new Catalogue(filled.catalogue),
    ratings: new Ratings(filled.ratings),
    community: new Community(filled.community),
    marks: new Marks(filled.marks),
    sales: new Sales(filled.sales),
    stores: new Stores(sampleStores),
    products: new Products(filled.products),
    carts: new Carts(),
    addresses: new Addresses(),
    coupons: new Coupons(couponOffers),
    orders: new Orders(),
    refunds: new Table<Refund>('该售后记录不存在'),
    points: new Purse('积分余额不足'),
    offlineMoney: new Purse('线下余额不足'),
    agenda: new Agenda(),
    members: new Map([[userId, sampleMembership]]),
    videos: sampleVideos(accounts, people),
    news: sampleNews(accounts, people),
    uploads: new Map(),
    videoUploads: new VideoUploads(),
    payments: new Payments(),
    wallets: new Wallets(),
  }
  addSamplePayments(world, userId)
  addSampleAddresses(world.addresses, userId)
  addSampleCoupons(world.coupons, userId)
  addSampleOrders(world, userId)
  addSampleCart(world, userId)
  return world
}
