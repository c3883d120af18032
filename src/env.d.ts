/// <reference types="vite/client" />

/** Build settings; docs/running.md describes them. */
interface ImportMetaEnv {
  readonly VITE_API_URL?: string
  readonly VITE_PICTURE_URL?: string
  readonly VITE_APP_ID?: string
  readonly VITE_SECOND_APP_ID?: string
  readonly VITE_MAP_KEY?: string
  readonly VITE_MINI_PROGRAM_ID?: string
  readonly VITE_CARD_FALLBACK_URL?: string
  readonly VITE_VENDOR_PROGRAM_ID?: string
  readonly VITE_STORE_MANAGEMENT_URL?: string
  readonly VITE_CONTACT_MAIL?: string
  readonly VITE_WEBSITE?: string
  readonly VITE_DEFAULT_AVATAR_HOST?: string
  readonly VITE_HOSPITAL_NAME?: string
  readonly VITE_HEALTH_STATION_NAME?: string
  readonly VITE_HOSPITAL_PHONE?: string
  readonly VITE_PHARMACY_URL?: string
  readonly VITE_PHARMACY_CHANNEL?: string
  readonly VITE_STORE_ID?: string
}
