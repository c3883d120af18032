import type { ProgramCode } from '../src/types/config'
import type { News } from '../src/types/news'
import { Accounts } from './accounts'
import { addSampleCatalogue } from './data/catalogue'
import { addSampleMarket } from './data/market'
import { addSamplePayments } from './data/payments'
import { addSamplePeople, type People } from './data/people'
import { addSampleRatings } from './data/ratings'
import { sampleProducts, type ShopProduct } from './data/products'
import { sampleStores } from './data/stores'
import { sampleNews } from './data/news'
import { type RecordVideo, sampleVideos } from './data/videos'
import { Catalogue } from './state/catalogue'
import { Marks } from './state/marks'
import { Payments } from './state/payments'
import { Ratings } from './state/ratings'
import { Sales } from './state/sales'
import { Stores } from './state/stores'
import { Wallets } from './state/wallets'

/** Everything the stand-in server knows. It lives in memory; each server starts with the sample data. */
export interface World {
  accounts: Accounts
  catalogue: Catalogue
  ratings: Ratings
  marks: Marks
  sales: Sales
  stores: Stores
  products: readonly ShopProduct[]
  videos: RecordVideo[]
  news: News[]
  /** Uploaded pictures by their path. */
  uploads: Map<string, File>
  payments: Payments
  wallets: Wallets
  /** Program codes by the text that a page opened with one receives. */
  programCodes: Map<string, ProgramCode>
  /** Lines in the users' carts: those of the shop have the type 1, those of the points shop 2. */
  purchases: { userId: number; purchaseType: number }[]
}

/** The parts that take long to fill. What they hold is replaced and never changed, so a copy of them costs next to nothing. */
export type Samples = Pick<World, 'accounts' | 'catalogue' | 'ratings' | 'marks' | 'sales'>
type Filled = Samples & Pick<World, 'products'>
let filled: Filled | undefined

function fill(accounts: Accounts, people: People): Filled {
  const samples = { accounts, catalogue: new Catalogue(), ratings: new Ratings(), marks: new Marks(), sales: new Sales() }
  addSampleCatalogue(samples, people)
  addSampleRatings(samples, people)
  addSampleMarket(samples, people)
  return { ...samples, products: sampleProducts(samples) }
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
    marks: new Marks(filled.marks),
    sales: new Sales(filled.sales),
    stores: new Stores(sampleStores),
    products: filled.products,
    videos: sampleVideos(accounts, people),
    news: sampleNews(accounts, people),
    uploads: new Map(),
    payments: new Payments(),
    wallets: new Wallets(),
    programCodes: new Map([['invitation', { scene: `${userId}_isPromote`, userId }]]),
    purchases: [1, 1, 1, 2].map((purchaseType) => ({ userId, purchaseType })),
  }
  addSamplePayments(world.payments, world.wallets, userId)
  return world
}
