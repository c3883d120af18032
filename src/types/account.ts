/** The server sends ids as numbers or as strings: convert both sides before comparing. */
export type Id = number | string
/** Amount in yuan, as a number or a string. Calculate and format amounts with `utils/money`. */
export type Money = number | string
/** Enum code that the server may send as a string. Convert it to a number before comparing. */
export type Code = number | string

/** 0: no, 1: yes. */
export type Flag = 0 | 1

/** Signed-in user, kept in local storage. */
export interface UserInfo {
  id: Id
  token: string
  /** The user still has to bind a phone number to complete the sign-in. */
  isTmpAccount?: boolean
  mobile?: string
  nickName?: string
  avatar?: string
  realName?: string
  /** Id of the user who referred this user. */
  pid?: Id
  supplierId?: Id
  /** The user's own small shops. `merchant_id` is the store to which a small shop belongs. */
  listShopBase?: { id: Id; merchant_id: Id }[]
}

/** Profile that the user can edit. */
export type UserProfile = Partial<Pick<UserInfo, 'avatar' | 'nickName' | 'realName' | 'mobile'>> & {
  /** ID card number. */
  cardNo?: string
  /** 0: unknown, 1: male, 2: female. */
  gender?: Code
  birthday?: string
  /** Code of the district. */
  district?: Id
  /** Names of province, city and district. */
  areaAdd?: string
  address?: string
  /** Introduction on the user's community page, HTML. */
  brief?: string
  /** Introduction on the user's shop page, HTML. */
  shopBrief?: string
  /** Cover image of the community page. */
  interactImg?: string
  /** Cover image of the shop page. */
  shopImg?: string
  /** JSON text of a `MusicTaste`. */
  params?: string
}

/** Genre or style in a `MusicTaste`, copied from the dictionary `music_type` or `music_style`. */
export interface TasteItem {
  id: number
  dictName: string
  dictValue?: string
  remark?: string
}
/** Music preferences that a user has entered in the profile. Empty lists are left out. */
export interface MusicTaste {
  /** Genres that the user likes. */
  musicType?: TasteItem[]
  /** Styles that the user likes. */
  musicStyle?: TasteItem[]
  /** Genres that the user wants to discover. */
  musicTypeWant?: TasteItem[]
  /** Styles that the user wants to discover. */
  musicStyleWant?: TasteItem[]
}

/** What the operator has certified a user to be. Shown as badges next to the user's name. */
export interface Certifications {
  artistMsg?: Flag
  /** 1: the user is a record shop. */
  entityMsg?: Flag
  publisherMsg?: Flag
}
