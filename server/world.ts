import type { UserProfile } from '../src/types/account'
import type { CertificationApplication } from '../src/types/certification'
import type { HiddenParts } from '../src/types/userHome'
import type { SettlementAccount } from '../src/types/withdrawal'
import type { Activities } from './activities/activities'
import type { Parties } from './activities/parties'
import type { Agenda } from './agenda'
import type { StoredNews } from './catalogue/articles'
import type { Catalogue } from './catalogue/catalogue'
import type { EditNotices } from './catalogue/editNotices'
import type { Ratings } from './catalogue/ratings'
import type { Sales } from './catalogue/sales'
import type { RecordVideo } from './catalogue/videos'
import type { Community } from './community/community'
import type { Orders } from './orders/orderTable'
import type { Payments } from './orders/payments'
import type { Listings } from './selling/listings'
import type { Onboarding } from './selling/onboarding'
import type { SellerCoupon } from './selling/sellerCoupons'
import type { SeenSales } from './selling/seenSales'
import type { Carts } from './shop/carts'
import type { Consultations } from './pharmacy/consultations'
import type { DrugUsers } from './pharmacy/drugUsers'
import type { Coupons } from './shop/coupons'
import type { Offers } from './shop/offers'
import type { Products } from './shop/products'
import type { Stores } from './shop/stores'
import type { PurchaseRequests } from './shop/purchaseRequests'
import type { Visits } from './shop/visits'
import type { Table } from './table'
import type { Accounts } from './users/accounts'
import type { Addresses } from './users/addresses'
import type { Marks } from './users/marks'
import type { Members } from './users/members'
import type { VideoUploads } from './videos/videoUploads'
import type { RechargeCards } from './wallet/cards'
import type { Ledger } from './wallet/ledger'
import type { Withdrawals } from './wallet/withdrawals'

/** Everything the stand-in server knows. It lives in memory; each server starts with the sample data. */
export interface World {
  accounts: Accounts
  catalogue: Catalogue
  editNotices: EditNotices
  ratings: Ratings
  community: Community
  marks: Marks
  sales: Sales
  stores: Stores
  products: Products
  carts: Carts
  addresses: Addresses
  coupons: Coupons
  offers: Offers
  activities: Activities
  /** Bargains and teams. */
  parties: Parties
  visits: Visits
  purchaseRequests: PurchaseRequests
  drugUsers: DrugUsers
  consultations: Consultations
  orders: Orders
  agenda: Agenda
  seenSales: SeenSales
  sellerCoupons: Table<SellerCoupon>
  members: Members
  profiles: Map<number, UserProfile>
  /** What users hide on their pages. */
  hidden: Map<number, HiddenParts>
  onboarding: Map<number, Onboarding>
  /** Applications for a role, each under its user and role. */
  certifications: Map<string, CertificationApplication>
  listings: Listings
  videos: RecordVideo[]
  news: Table<StoredNews>
  /** Uploaded pictures by their path, and by whom. */
  uploads: Map<string, { file: File; owner?: number }>
  videoUploads: VideoUploads
  payments: Payments
  ledger: Ledger
  withdrawals: Withdrawals
  /** Where the earnings of each user go. */
  settlementAccounts: Map<number, SettlementAccount>
  rechargeCards: RechargeCards
}

/** The parts that take long to fill. What they hold is replaced and never changed, so a copy of them costs next to nothing. */
export type Samples = Pick<World, 'accounts' | 'catalogue' | 'ratings' | 'community' | 'marks' | 'sales'>
export type Filled = Samples & Pick<World, 'products'>
