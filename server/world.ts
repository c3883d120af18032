import type { ProgramCode } from '../src/types/config'
import type { News } from '../src/types/news'
import { Accounts } from './accounts'
import { addSampleAddresses } from './data/addresses'
import { addSampleCart } from './data/carts'
import { addSampleCatalogue } from './data/catalogue'
import { addSampleCommunity } from './data/community'
import { addSampleMarket } from './data/market'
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
import { Carts } from './state/carts'
import { Catalogue } from './state/catalogue'
import { Community } from './state/community'
import { Marks } from './state/marks'
import { Payments } from './state/payments'
import { Products } from './state/products'
import { Ratings } from './state/ratings'
import { Sales } from './state/sales'
import { Stores } from './state/stores'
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
  members: Map<number, Membership>
  videos: RecordVideo[]
  news: News[]
  /** Uploaded pictures by their path. */
  uploads: Map<string, File>
  videoUploads: VideoUploads
  payments: Payments
  wallets: Wallets
  /** Program codes with the page that each opens, by the text that the page receives. */
  programCodes: Map<string, ProgramCode & { page: string }>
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
    members: new Map([[userId, sampleMembership]]),
    videos: sampleVideos(accounts, people),
    news: sampleNews(accounts, people),
    uploads: new Map(),
    videoUploads: new VideoUploads(),
    payments: new Payments(),
    wallets: new Wallets(),
    programCodes: new Map([['invitation', { page: 'pages/authorize/authorize', scene: `${userId}_isPromote`, userId }]]),
  }
  addSamplePayments(world.payments, world.wallets, userId)
  addSampleCart(world, userId)
  addSampleAddresses(world.addresses, userId)
  return world
}
