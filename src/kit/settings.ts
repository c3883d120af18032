/** Build settings: each is an environment variable; without it the value of the stand-in server holds. */
const set = import.meta.env

/** The environment's name forms the prefix of all stored keys. */
export const env = {
  NODE_ENV: 'prd',
  prd: {
    /** Base address of the server; request paths are appended unchanged. */
    apiUrl: set.VITE_API_URL ?? '',
    /** Launch type of the companion mini program: "0" is the released version. */
    typeMiniProgram: '0',
    /** Tenant application identifier, sent with every request. */
    appId: set.VITE_APP_ID ?? 'vnlo5standin001',
  },
} as const

export const publicSettings = {
  /** Base address of the picture server, ending in "/static/". */
  picUrls: set.VITE_PICTURE_URL ?? '/pictures/static/',
  channel: '',
  is_customer_pick_up: false,
  mapLBSKEY: set.VITE_MAP_KEY ?? 'STAND-IN000-KEY00-FOR00-LOCAL-MAPS0',
  iconSrc: 'gold/',
  titleTopBgColor: '#333',
  /** Account of the companion mini program, which takes payments and opens chat cards. */
  miniProgramGh_id: set.VITE_MINI_PROGRAM_ID ?? 'gh_standin00001',
  /** The web page on which staff manage their store. It ends in a query: a pick-up code is appended as "&orderId=…". */
  storeManagementUrl: set.VITE_STORE_MANAGEMENT_URL ?? '/partner/store?from=app',
  /** Account of the software vendor's own mini program. */
  vendorProgramId: set.VITE_VENDOR_PROGRAM_ID ?? 'gh_standin00002',
  /** Where users write to the operator, and read about them. */
  contactMail: set.VITE_CONTACT_MAIL ?? 'hello@varnolo.example',
  website: set.VITE_WEBSITE ?? 'https://www.varnolo.example',
  /** Part of the address of the pictures that the messaging platform gives to users without one of their own. */
  defaultAvatarHost: set.VITE_DEFAULT_AVATAR_HOST ?? 'avatars.platform.example',
} as const

/** Who answers the consultations before prescription medicine is sent. */
export const hospital = {
  name: set.VITE_HOSPITAL_NAME ?? '示例互联网医院',
  station: set.VITE_HEALTH_STATION_NAME ?? '示例社区卫生服务站',
  telephone: set.VITE_HOSPITAL_PHONE ?? '400-000-0000',
}
/** The outside pharmacy's page of an order, whose number follows the address. Without it there is no such page. */
export const pharmacyPage = { duvo: set.VITE_PHARMACY_URL ?? '', channel: set.VITE_PHARMACY_CHANNEL ?? '' }

/** The store that the back office shows to users without one. Only staff whom the server knows see anything there. */
export const fallbackStore = set.VITE_STORE_ID ?? ''

/** The companion mini program, as the messaging platform opens it. */
export const companion = { id: publicSettings.miniProgramGh_id, type: Number(env.prd.typeMiniProgram) }

/** The second tenant's build has another order of tabs and no community. */
export const isSecondTenant = env.prd.appId === (set.VITE_SECOND_APP_ID ?? 'vnlo5standin002')

export { version as appVersion } from '../../package.json'
