/** Build settings. The defaults are for the stand-in server; environment variables override them. */
const buildEnv = import.meta.env

export const env = {
  /** Prefix of all storage keys. */
  NODE_ENV: 'prd',
  prd: {
    /** Base URL of the server; request paths are appended unchanged. */
    apiUrl: buildEnv.VITE_API_URL ?? '',
    /** Version of the companion mini program that is opened; "0" is the released one. */
    typeMiniProgram: '0',
    /** Tenant id, sent with every request. */
    appId: buildEnv.VITE_APP_ID ?? 'vnlo5standin001',
  },
} as const

export const publicSettings = {
  /** Base URL of the picture server, ending in "/static/". */
  picUrls: buildEnv.VITE_PICTURE_URL ?? '/pictures/static/',
  channel: '',
  is_customer_pick_up: false,
  /** Key of the map web service. */
  mapLBSKEY: buildEnv.VITE_MAP_KEY ?? 'STAND-IN000-KEY00-FOR00-LOCAL-MAPS0',
  /** Folder of the icons of selected tabs. */
  iconSrc: 'gold/',
  titleTopBgColor: '#333',
  /** Account of the companion mini program, which takes payments and opens shared cards. */
  miniProgramGh_id: buildEnv.VITE_MINI_PROGRAM_ID ?? 'gh_standin00001',
  /** Web page that shared cards open on phones without the mini program. */
  cardFallbackUrl: buildEnv.VITE_CARD_FALLBACK_URL ?? 'https://www.varnolo.example',
  /** Web page on which staff manage their store. Must contain a "?", because "&orderId=…" is appended. */
  storeManagementUrl: buildEnv.VITE_STORE_MANAGEMENT_URL ?? '/partner/store?from=app',
  /** Mini program of the company that develops the app. */
  vendorProgramId: buildEnv.VITE_VENDOR_PROGRAM_ID ?? 'gh_standin00002',
  contactMail: buildEnv.VITE_CONTACT_MAIL ?? 'hello@varnolo.example',
  website: buildEnv.VITE_WEBSITE ?? 'https://www.varnolo.example',
  /** Server of WeChat's default avatar, by which the app recognises users without their own picture. */
  defaultAvatarHost: buildEnv.VITE_DEFAULT_AVATAR_HOST ?? 'avatars.platform.example',
} as const

/** Online hospital for the consultations that prescription medicine requires, and the health station that runs it. */
export const hospital = {
  name: buildEnv.VITE_HOSPITAL_NAME ?? '示例互联网医院',
  healthStation: buildEnv.VITE_HEALTH_STATION_NAME ?? '示例社区卫生服务站',
  telephone: buildEnv.VITE_HOSPITAL_PHONE ?? '400-000-0000',
}
/** Order page of the external pharmacy: `duvo` is its URL, to which `channel` and the order number are appended. */
export const pharmacyPage = { duvo: buildEnv.VITE_PHARMACY_URL ?? '', channel: buildEnv.VITE_PHARMACY_CHANNEL ?? '' }

/** Store on the store management pages for users without a store. The server returns its data to its staff only. */
export const fallbackStoreId = buildEnv.VITE_STORE_ID ?? ''

/** The companion mini program, as `phone.openMiniProgram` and shared cards require it. */
export const companionProgram = { id: publicSettings.miniProgramGh_id, type: Number(env.prd.typeMiniProgram) }

/** Whether this build is for the second tenant, whose app has another order of tabs and no community. */
export const isSecondTenant = env.prd.appId === (buildEnv.VITE_SECOND_APP_ID ?? 'vnlo5standin002')

export { version as appVersion } from '../../package.json'
