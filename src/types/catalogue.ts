import type { Certifications, Flag, Id } from './account'

export interface DictEntry {
  id: number
  dictName: string
  dictValue?: string
  /** Second name, often in English. */
  remark?: string
  parentId?: number
  isRecommend?: Flag
  /**
   * Languages of a record only: display text. Lists prefer it to `dictName`; the record's page uses it only if
   * `dictName` is empty.
   */
  dic?: string
  /** Social media only: the icon. */
  imgUrl?: string
}

export type DictType =
  | 'music_type'
  | 'music_style'
  | 'recording_languages'
  | 'language_other'
  | 'nationality'
  | 'album_properties'
  | 'record_category'
  | 'officially_issued'
  | 'record_years'
  | 'sex'
  | 'social_media'
  | 'format_label'
  | 'vinyl_record_size'
  | 'vinyl_record_speed'
  | 'channels'
  | 'record_quantity_unit'
  | 'record_library_label'
  | 'product_label'
  | 'record_score'
  | 'loose_score'
  | 'deep_exploration'
  | 'feedback_type'
  | 'report_type'

/** Artist of a record, stored in the JSON text `star`. */
export interface ArtistRef {
  id: Id
  starName: string
  artist_chinese_name?: string
  artist_english_name?: string
}

/** Keys of a record's `fieldMap`. Structured values are JSON text. */
export type RecordField =
  | 'chineseName'
  | 'englishName'
  | 'Issue_date'
  | 'region'
  | 'languages'
  | 'music_type'
  | 'music_style'
  | 'release_labels'
  | 'credits'
  | 'song_List'
  | 'Issuing_country'
  | 'album_properties'
  | 'record_library_label'
  | 'record_quantity'
  | 'record_color'
  | 'record_size'
  | 'record_speed'
  | 'record_weight'
  | 'package_weight'
  | 'channels'
  | 'catalog_code'
  | 'ISBN_code'
  | 'manufacturing_code'
  | 'publisher'
  | 'manufacturer'
  | 'version_information'
  | 'copyright_licensor'
  | 'record_category'
  | 'officially_issued'
  | 'year'

/** Catalogue entry: an album (`pid` 0) or a version of one (`pid` is the album's id). */
export interface RecordEntry {
  id: number
  pid: number
  title: string
  /** Versions only: name of the version. */
  name?: string
  /** Versions only: title of the album. */
  recordName?: string
  pic: string
  /** Image URLs, comma-separated. */
  url: string
  /** JSON text of a `ArtistRef[]`, main artist first. */
  star: string
  /** Introduction, HTML. */
  libraryDetails?: string
  brief?: string
  yearIssue?: string
  musicScore?: number
  creatorName?: string
  isAnonymous?: Flag
  updatorName?: string
  isUpdateAnonymous?: Flag
  /** One of `RecordReviewState`. Entries in review can't be edited. */
  state: number
  failedMsg?: string
  /** Author of the entry. */
  userId?: Id
  /** Author of the last proposed change. */
  updator?: Id
  /** Number of users who have the version. */
  haveNo?: number
  /** Number of users who want the version. */
  wantNo?: number
  isHave?: Flag
  isWant?: Flag
  fieldMap?: Partial<Record<RecordField, string>>
}

/** Album in a list, with the fields that distinguish its versions. */
export interface RecordRow extends RecordEntry {
  version?: Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>[]
}

/** Record in the best-seller list. */
export interface HotRecord extends RecordEntry {
  /** Number of copies sold. */
  soldNum?: number
}

/** Record in a ranking. */
export interface RankedRecord extends RecordEntry {
  score?: number
  /** Number of users who have rated the record. */
  person?: number
}

/** Record or artist that is currently discussed by many users. */
export interface HotEntry {
  id: number
  title: string
  /** Number of users who discuss the record or artist. */
  person: number
  /** Names in other languages, by field key. */
  extend?: Record<string, string>
  /** Latest posts about the record or artist. */
  data?: { content: string }[]
}

/** Node of the ranking tree: a language, a tab or a ranking. */
export interface RankNode {
  id: number
  name: string
  abbreviation?: string
  createDate?: string
}

/** Sale prices of a version; empty if no copy has been sold. */
export interface VersionPrice {
  minMoney?: number
  middleMoney?: number
  maxMoney?: number
}
export interface PricePoint {
  createDate: string
  saleMoney: number
}
/** Sale of a copy of a version. */
export interface VersionSale {
  createDate: string
  /** Condition of the sleeve. */
  coatName: string
  /** Condition of the disc. */
  recordName: string
  price: number
}

/** Keys of an artist's `fieldMap`. Structured values are JSON text. */
export type ArtistField =
  | 'artist_chinese_name'
  | 'artist_english_name'
  | 'other_translated_names'
  | 'artist_real_name'
  | 'languages'
  | 'music_type'
  | 'music_style'
  | 'nationality'
  | 'sex'
  | 'region'
  | 'official_website'
  | 'social_media'
  | 'associated_information'

/**
 * Stored field of an artist. In the form template, `fieldValue` contains the field's label, which is sent back as
 * `fieldName`.
 */
export interface ArtistFieldRow {
  fieldKey: ArtistField | (string & {})
  fieldName: string
  fieldValue: string | unknown[]
  fieldType: string
  type: Id
}

export interface Artist {
  id: number
  starName: string
  pic: string
  /** Image URLs, comma-separated. */
  imgUrl: string
  brief: string
  /** One of `ArtistReviewState`. Entries in review can't be edited. */
  state: number
  failedMsg?: string
  userId?: Id
  updator?: Id
  creatorName?: string
  isAnonymous?: Flag
  updatorName?: string
  isUpdateAnonymous?: Flag
  fieldMap?: Partial<Record<ArtistField, string>>
  /**
   * Only in the response for a single artist. A form sends all of these fields back, including those that it doesn't
   * show.
   */
  fieldList?: ArtistFieldRow[]
}

/** Alias or group of an artist, stored in the JSON text `associated_information`. */
export interface LinkedArtist {
  id: number
  pic: string
  starName: string
  artistChineseName?: string
  artistEnglishName?: string
}

/** Item of the field `release_labels`. */
export interface ReleaseLabel {
  value0?: string
  value1?: string
}
/** Item of the field `credits`. */
export interface Credit {
  /** Role in Chinese, such as "作词". */
  value0?: string
  /** Role in English. */
  value1?: string
  /** Artists, each as "name/id". */
  value2?: string[]
}
/** Item of the field `song_List`. */
export interface Song {
  /** Position on the record, such as "A1". */
  value0?: string
  /** Title. */
  value1?: string
  /** Duration. */
  value2?: string
  /** Chinese title. */
  value3?: string
  /** English title. */
  value4?: string
}

/** Filter of a catalogue list. Sent as JSON text in the field `selectTypeList`. */
export interface CatalogueFilter {
  type: string
  value?: Id | Id[]
  /** Partial match instead of equality. */
  isLike?: 1
  /** `value` is a list; any of its items may match. */
  isMultiple?: 1
}

/** Subject of a rating. `music` is the rating of an album by users, `press` that by the press. */
export const RatingBindType = { goods: 1, seller: 5, music: 6, press: 8, version: 9, buyer: 10 } as const
export type RatingBindType = (typeof RatingBindType)[keyof typeof RatingBindType]
/** What a `RatingPart` contains. The rating of a catalogue entry has one part for the score and one for the text. */
export const RatingScoreType = { goods: 1, seller: 3, catalogueScore: 5, catalogueText: 6, buyer: 7 } as const
export type RatingScoreType = (typeof RatingScoreType)[keyof typeof RatingScoreType]

/** Part of a rating in a response. For catalogue ratings this is the text part, with the score of the whole rating. */
export interface RatingPart {
  id: number
  uniqueId: string
  uid: Id
  avatar?: string
  nickName?: string
  isAnonymity: Flag
  authenticationMsg?: Certifications
  orderId: number
  bindId: number
  bindType: RatingBindType
  scoreType: RatingScoreType
  score: number
  musicScore?: number
  recordScore?: number
  evaluateText: string
  /** Image URLs, comma-separated. */
  buyShow: string
  isOpen: number
  isLike?: boolean
  numberLikes?: number
  createDate: string
  /** Reviewed product. `properties` are the specifications that the buyer has selected, as text. */
  product?: { id: Id; pic: string; title: string; skuList: { properties: string }[] }
}

/** Part of a rating in a request. */
export interface RatingPartDraft {
  bindId: Id
  bindType: Id
  score: number
  scoreType: RatingScoreType
  evaluateText: string
  buyShow: string
}

export interface RatingSummary {
  /** Average score by users. */
  musicAvg?: number
  /** Number of users who have rated the album or version. */
  musicNo?: number
  /** Albums only: average score by the press. */
  recordAvg?: number
  /** Albums only: number of ratings by the press. */
  recordNo?: number
}

export const VideoType = { portrait: 1, landscape: 2 } as const

export interface MaterialVideo {
  id: number
  title: string
  createDate?: string
  browseCount: number
  user?: { avatar?: string; nickName?: string }
  params?: {
    /** `duration` is in seconds. */
    video?: { coverURL?: string; duration?: number; playUrl?: string }
    /** One of `VideoType`. */
    videoType?: number
    videoId?: string
  }
  code?: string
  thumbsCount?: number
  isThumbs?: boolean
  collectCount?: number
  isCollect?: boolean
  pic?: string
  recordLibraryId?: Id
  recordLibraryName?: string
  recordLibrary?: Pick<RecordEntry, 'star'>
  /** Reason for the rejection. */
  remarks?: string
  failedMsg?: string
}

/** New video, or with `code` a change to an existing one. */
export type VideoDraft = {
  pic?: string
  title: string
  /** Playback URL. */
  text?: string
  params: { videoId?: string; recordLibraryId?: Id; videoType: number }
  rootCode: 'video'
  state: 1
  code?: string
}

/** For the types and the meaning of `content`, see `components/openBanner`. */
export interface Banner {
  pic: string
  type: number
  content?: string
}

/** Rating of a catalogue entry or an order. */
export type RatingDraft = {
  uid?: Id
  /** Id of the order or of the catalogue entry. */
  orderId: Id
  isOpen: Flag
  isAnonymity: Flag
  /** JSON text of a `RatingPartDraft[]`. */
  scoreList: string
}
