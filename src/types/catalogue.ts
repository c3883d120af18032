import type { Certifications, Flag, Id } from './account'

/** Entry of a dictionary: an option that the operator maintains, such as a genre or a language. */
export interface DictEntry {
  id: number
  dictName: string
  dictValue?: string
  /** Second name, often in English. */
  remark?: string
  parentId?: number
  isRecommend?: Flag
  /** Only for languages stored with a record: the display name, such as "冰岛语" if `dictName` is "其他语言". */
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
export interface StarRef {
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

/** Record in the catalogue: an album (`pid` is 0) or a version of an album (`pid` is the album's id). */
export interface RecordEntry {
  id: number
  pid: number
  title: string
  /** Versions only. */
  name?: string
  /** Versions only: title of the album. */
  recordName?: string
  pic: string
  /** Image URLs, comma-separated. */
  url: string
  /** JSON text of a `StarRef[]`, main artist first. */
  star: string
  /** Introduction, HTML. */
  libraryDetails?: string
  brief?: string
  yearIssue?: string
  /** Average score by users. */
  musicScore?: number
  creatorName?: string
  /** 1: `creatorName` must not be shown. */
  isAnonymous?: Flag
  /** Name of the user who proposed the last change. */
  updatorName?: string
  /** 1: `updatorName` must not be shown. */
  isUpdateAnonymous?: Flag
  /** One of `RecordReviewState`. Records in review can't be edited. */
  state: number
  /** Reason for the rejection. */
  failedMsg?: string
  /** Id of the user who added the record. */
  userId?: Id
  /** Id of the user who proposed the last change. */
  updator?: Id
  /** Number of users who have the version. */
  haveNo?: number
  /** Number of users who want the version. */
  wantNo?: number
  /** 1: the signed-in user has the version. */
  isHave?: Flag
  /** 1: the signed-in user wants the version. */
  isWant?: Flag
  fieldMap?: Partial<Record<RecordField, string>>
}

/** Album in a list, with the fields that distinguish its versions. */
export interface RecordRow extends RecordEntry {
  version?: Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>[]
}

/** Record in the best-seller list. */
export interface HotRecord extends RecordEntry {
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
  /** Names in other languages. The keys are those of the `fieldMap`, such as `englishName`. */
  extend?: Record<string, string>
  /** Latest posts about the record or artist. */
  data?: { content: string }[]
}

/** Ranking, or a node above it. The rankings form a tree: languages contain tabs, and tabs contain rankings. */
export interface RankNode {
  id: number
  name: string
  abbreviation?: string
  /** Rankings only: date of the last update. */
  createDate?: string
}

/** Lowest, medium and highest price at which copies of a version were sold. Empty if no copy has been sold. */
export interface VersionPrice {
  minMoney?: number
  middleMoney?: number
  maxMoney?: number
}
/** Sale of a copy of a version, as a point of the price chart. */
export interface PricePoint {
  createDate: string
  saleMoney: number
}
/** Sale of a copy of a version, in the list of sales. */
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

/** Field of an artist, as the artist form sends it and the server stores it. */
export interface ArtistFieldRow {
  fieldKey: ArtistField | (string & {})
  /** Label of the field. The form template contains it as `fieldValue`. */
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
  /** One of `ArtistReviewState`. Artists in review can't be edited. */
  state: number
  /** Reason for the rejection. */
  failedMsg?: string
  /** Id of the user who added the artist. */
  userId?: Id
  /** Id of the user who proposed the last change. */
  updator?: Id
  creatorName?: string
  /** 1: `creatorName` must not be shown. */
  isAnonymous?: Flag
  /** Name of the user who proposed the last change. */
  updatorName?: string
  /** 1: `updatorName` must not be shown. */
  isUpdateAnonymous?: Flag
  fieldMap?: Partial<Record<ArtistField, string>>
  /** Only in the response for a single artist. The artist form sends back all of them, even those it doesn't show. */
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

/** Record label. Item of the field `release_labels`. */
export interface ReleaseLabel {
  /** Chinese name. */
  value0?: string
  /** English name. */
  value1?: string
}
/** People who had the same role in a recording. Item of the field `credits`. */
export interface Credit {
  /** Role in Chinese, such as "作词". */
  value0?: string
  /** Role in English. */
  value1?: string
  /** Artists, each as "name/id". */
  value2?: string[]
}
/** Song on a record. Item of the field `song_List`. */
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
  /** Key in the `fieldMap` of the entries, or a `DictType`. */
  type: string
  value?: Id | Id[]
  /** The field only has to contain `value`. */
  isLike?: 1
  /** `value` is a list; any of its items may match. */
  isMultiple?: 1
}

/**
 * What a rating is about: a sold product, its seller or buyer, or a catalogue entry. `music` is for albums rated by
 * users, `press` for albums rated by the press, `version` for versions.
 */
export const RatingBindType = { goods: 1, seller: 5, music: 6, press: 8, version: 9, buyer: 10 } as const
export type RatingBindType = (typeof RatingBindType)[keyof typeof RatingBindType]
/** What a `SysScore` contains. The rating of a catalogue entry has one part for the score and one for the text. */
export const RatingScoreType = { goods: 1, seller: 3, catalogueScore: 5, catalogueText: 6, buyer: 7 } as const
export type RatingScoreType = (typeof RatingScoreType)[keyof typeof RatingScoreType]

/** Part of a rating in a response. For catalogue entries, this is the text part, to which the score has been added. */
export interface SysScore {
  id: number
  /** Id for deleting the rating. */
  uniqueId: string
  /** Id of the author. */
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
  /** Score that a user has given a catalogue entry. */
  musicScore?: number
  /** Score that the press has given an album. */
  recordScore?: number
  evaluateText: string
  /** Image URLs, comma-separated or as a list. */
  buyShow: string | string[]
  isOpen: number
  /** Whether the signed-in user likes the rating. */
  isLike?: boolean
  numberLikes?: number
  createDate: string
  /** Rated product. `properties` are the specifications that the buyer has selected, as text. */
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

/** Ratings of a catalogue entry. */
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

/** Video by a user, often about a record. */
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
  /** Id for changing or deleting the video. */
  code?: string
  /** Number of likes. */
  thumbsCount?: number
  /** Whether the signed-in user likes the video. */
  isThumbs?: boolean
  collectCount?: number
  /** Whether the signed-in user has collected the video. */
  isCollect?: boolean
  pic?: string
  recordLibraryId?: Id
  recordLibraryName?: string
  recordLibrary?: Pick<RecordEntry, 'star'>
  /** Reason for the rejection. If it is empty, `failedMsg` contains the reason. */
  remarks?: string
  failedMsg?: string
}

/** Video in a request: a new one or, with `code`, a change to an existing one. */
export type VideoDraft = {
  pic?: string
  title: string
  /** Playback URL. */
  text?: string
  params: { videoId?: string; recordLibraryId?: Id; videoType: number }
  rootCode: 'video'
  /** `ContentReviewState.waiting`. */
  state: 1
  code?: string
}

/** For the types and the meaning of `content`, see `components/openBanner`. */
export interface Banner {
  pic: string
  type: number
  content?: string
}

/** New rating of a catalogue entry or an order. */
export type RatingDraft = {
  uid?: Id
  /** Id of the order or of the catalogue entry. */
  orderId: Id
  /** The app always sends 1. */
  isOpen: Flag
  isAnonymity: Flag
  /** JSON text of a `RatingPartDraft[]`. */
  scoreList: string
}
