import type { UserProfile } from '../src/types/account'
import type { CertificationApplication } from '../src/types/certification'
import type { PrivacySettings } from '../src/types/userHome'
import type { SettlementAccount } from '../src/types/withdrawal'
import type { Activities } from './activities/activities'
import type { ActivityRecords } from './activities/activityRecords'
import type { Scheduler } from './scheduler'
import type { ArticleFields } from './catalogue/articles'
import type { Catalogue } from './catalogue/catalogue'
import type { EditNotices } from './catalogue/editNotices'
import type { Ratings } from './catalogue/ratings'
import type { VersionSales } from './catalogue/versionSales'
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
import type { Patients } from './pharmacy/patients'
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

/** All data of the stand-in server. It is kept in memory, and each server starts with the sample data. */
export interface World {
  accounts: Accounts
  catalogue: Catalogue
  editNotices: EditNotices
  ratings: Ratings
  community: Community
  marks: Marks
  versionSales: VersionSales
  stores: Stores
  products: Products
  carts: Carts
  addresses: Addresses
  coupons: Coupons
  /** Price negotiations between buyers and sellers. */
  offers: Offers
  activities: Activities
  /** Bargains and teams. */
  activityRecords: ActivityRecords
  /** Products that users have viewed. */
  visits: Visits
  /** Records that users want the operator to buy for them. */
  purchaseRequests: PurchaseRequests
  /** Patients for whom users order medicine. */
  patients: Patients
  consultations: Consultations
  orders: Orders
  scheduler: Scheduler
  /** When sellers last viewed their orders. Badges show how many are new since then. */
  seenSales: SeenSales
  sellerCoupons: Table<SellerCoupon>
  members: Members
  /** Profile fields that aren't part of the account, by user id. */
  profiles: Map<number, UserProfile>
  /** Sections that users hide on their profile pages, by user id. */
  hiddenSections: Map<number, PrivacySettings>
  /** Sellers' progress towards receiving payments, by user id. */
  onboarding: Map<number, Onboarding>
  /** Applications for certified roles, by `<user id>/<role>`. */
  certifications: Map<string, CertificationApplication>
  listings: Listings
  videos: RecordVideo[]
  /** Articles; the API calls them news. */
  news: Table<ArticleFields>
  /** Uploaded files by path. `ownerId` is absent if the uploader wasn't signed in. */
  uploads: Map<string, { file: File; ownerId?: number }>
  videoUploads: VideoUploads
  payments: Payments
  ledger: Ledger
  withdrawals: Withdrawals
  /** Bank accounts for withdrawals, by user id. */
  settlementAccounts: Map<number, SettlementAccount>
  rechargeCards: RechargeCards
}

/** The part of the sample data that is created first. Products and catalogue contributions are generated from it. */
export type Samples = Pick<World, 'accounts' | 'catalogue' | 'ratings' | 'community' | 'marks' | 'versionSales'>

/**
 * Sample data that takes long to generate. `createWorld` generates it once and copies it for each server, which is fast
 * because tables share their rows. Only the accounts are created anew.
 */
export type SharedSamples = Samples & Pick<World, 'products'>
