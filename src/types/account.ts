/** The server sends ids as numbers or as strings: convert both sides before comparing. */
export type Id = number | string
/** Amount in yuan, as a number or a string. Calculate and format amounts with `utils/money`. */
export type Money = number | string
/** Enum code that the server may send as a string. Convert it to a number before comparing. */
export type Code = number | string

export type Flag = 0 | 1

/** Signed-in user: the response of every sign-in and phone binding, also kept in local storage. */
export interface UserInfo {
  id: Id
  token: string
  /** Temporary account: phone binding follows the sign-in. */
  isTmpAccount?: boolean
  mobile?: string
  nickName?: string
  avatar?: string
  realName?: string
  /** Id of the referrer. */
  pid?: Id
  supplierId?: Id
  /** The user's own small shops. */
  listShopBase?: { id: Id; merchant_id: Id }[]
}

/** Editable profile. Only the avatar, names and mobile number are also kept in local storage. */
export type UserProfile = Partial<Pick<UserInfo, 'avatar' | 'nickName' | 'realName' | 'mobile'>> & {
  /** ID card number. */
  cardNo?: string
  /** 0: unknown, 1: male, 2: female. */
  gender?: Code
  birthday?: string
  /** `district` is the district's code, `areaAdd` the full region as text. */
  district?: Id
  areaAdd?: string
  address?: string
  /**
   * Introductions (HTML) and cover images of the user's community page (`brief`, `interactImg`) and shop page
   * (`shopBrief`, `shopImg`).
   */
  brief?: string
  shopBrief?: string
  interactImg?: string
  shopImg?: string
  /** JSON text of a `MusicTaste`. */
  params?: string
}

/** Item of the dictionaries `music_type` and `music_style` as stored in the profile. */
export interface TasteItem {
  id: number
  dictName: string
  dictValue?: string
  remark?: string
}
/** Genres and styles that the user likes, and those they want to discover (`…Want`). Empty lists are left out. */
export interface MusicTaste {
  musicType?: TasteItem[]
  musicStyle?: TasteItem[]
  musicTypeWant?: TasteItem[]
  musicStyleWant?: TasteItem[]
}

/** Verification badges: certified artist, record shop, publisher. */
export interface AuthenticationMsg {
  artistMsg?: Flag
  entityMsg?: Flag
  publisherMsg?: Flag
}
