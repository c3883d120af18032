/** Ids come as numbers or as text and are compared by value. */
export type Id = number | string
/** An amount in yuan. It comes as a number or as text: `utils/money` counts with it and writes it. */
export type Money = number | string
/** An item of a table of codes where the server writes some as text: compare it as a number. */
export type Code = number | string

/** A switch as the server writes it. */
export type Flag = 0 | 1

/** The signed-in user, as every sign-in and binding answers it and as the device keeps it. */
export interface UserInfo {
  id: Id
  /** The access token issued with the sign-in. */
  token: string
  /** A temporary account is sent to phone binding after sign-in. */
  isTmpAccount?: boolean
  mobile?: string
  nickName?: string
  avatar?: string
  realName?: string
  /** The referrer that the server has bound to the account. */
  pid?: Id
  supplierId?: Id
  /** The user's small shops. */
  listShopBase?: { id: Id; merchant_id: Id }[]
}

/** What users say about themselves. Only name, picture and number are kept on the device as well. */
export type UserProfile = Partial<Pick<UserInfo, 'avatar' | 'nickName' | 'realName' | 'mobile'>> & {
  /** The number of the identity card. */
  cardNo?: string
  /** 1: male, 2: female. */
  gender?: Code
  birthday?: string
  /** The code of the district, and the whole region as text. */
  district?: Id
  areaAdd?: string
  address?: string
  /** What they say of themselves in the community and in the shop, HTML, with the covers of these pages. */
  brief?: string
  shopBrief?: string
  interactImg?: string
  shopImg?: string
  /** The JSON text of a MusicTaste. */
  params?: string
}

/** What the profile keeps of an item of the dictionaries `music_type` and `music_style`. */
export interface TasteItem {
  id: number
  dictName: string
  dictValue?: string
  remark?: string
}
/** What users like to hear, and what they would like to get to know. A list without items is absent. */
export interface MusicTaste {
  musicType?: TasteItem[]
  musicStyle?: TasteItem[]
  musicTypeWant?: TasteItem[]
  musicStyleWant?: TasteItem[]
}

/** The verification badges of a user: certified artist, record shop, publisher. */
export interface AuthenticationMsg {
  artistMsg?: Flag
  entityMsg?: Flag
  publisherMsg?: Flag
}
