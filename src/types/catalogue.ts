import type { AuthenticationMsg, Flag, Id } from './account'

/** One item of a named dictionary. */
export interface DictEntry {
  id: number
  dictName: string
  dictValue?: string
  /** A second name, often the English one. */
  remark?: string
  /** In dictionaries with two levels, the item above. */
  parentId?: number
  isRecommend?: Flag
  /** In an entry's languages: a display text used before `dictName`. */
  dic?: string
  /** Of social media: the icon. */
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

/** One artist of an entry, inside the JSON text `star`. */
export interface StarRef {
  id: Id
  starName: string
  artist_chinese_name?: string
  artist_english_name?: string
}

/** Keys of a record entry's field map; what is structured is JSON text. */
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

/** A catalogue entry. Albums and versions are one record: an album's `pid` is 0, a version's is its album's id. */
export interface RecordEntry {
  id: number
  pid: number
  title: string
  /** On a version: its own name, and its album's title. */
  name?: string
  recordName?: string
  pic: string
  /** All picture addresses joined by ",". */
  url: string
  /** JSON text of a list of StarRef, the main artist first. */
  star: string
  /** The introduction, HTML. */
  libraryDetails?: string
  /** A few words about it. */
  brief?: string
  yearIssue?: string
  musicScore?: number
  creatorName?: string
  isAnonymous?: Flag
  updatorName?: string
  isUpdateAnonymous?: Flag
  /** See RecordReviewState; an entry that waits is closed for changes. */
  state: number
  /** Why it was refused. */
  failedMsg?: string
  /** Who entered it, and who proposed the last change. */
  userId?: Id
  updator?: Id
  haveNo?: number
  wantNo?: number
  isHave?: Flag
  isWant?: Flag
  fieldMap?: Partial<Record<RecordField, string>>
}

/** An album in a list, with what tells its versions apart. */
export interface RecordRow extends RecordEntry {
  version?: Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>[]
}

/** A record of the hot board with the number of copies sold. */
export interface HotRecord extends RecordEntry {
  soldNum?: number
}

/** A record on a ranking board: its score, and how many users took part. */
export interface RankedRecord extends RecordEntry {
  score?: number
  person?: number
}

/** A record or an artist with how many users take part, and what they say. */
export interface HotEntry {
  id: number
  title: string
  person: number
  /** The names in other languages, by their field keys. */
  extend?: Record<string, string>
  data?: { content: string }[]
}

/** A node of the ranking tree: a language, a tab or a board. */
export interface RankNode {
  id: number
  name: string
  abbreviation?: string
  createDate?: string
}

/** What a version has sold for; empty as long as nothing was sold. */
export interface VersionPrice {
  minMoney?: number
  middleMoney?: number
  maxMoney?: number
}
export interface PricePoint {
  createDate: string
  saleMoney: number
}
/** One sold copy with the condition of its sleeve and of its disc. */
export interface VersionSale {
  createDate: string
  coatName: string
  recordName: string
  price: number
}

/** Keys of an artist entry's field map; what is structured is JSON text. */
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

/** A row of an artist: in its template `fieldValue` holds the name of the field, which goes back as `fieldName`. */
export interface ArtistFieldRow {
  fieldKey: ArtistField | (string & {})
  fieldName: string
  fieldValue: string | unknown[]
  fieldType: string
  type: Id
}

/** An artist of the catalogue. */
export interface SingerStar {
  id: number
  starName: string
  pic: string
  /** All picture addresses joined by ",". */
  imgUrl: string
  brief: string
  /** See ArtistReviewState; an entry that waits is closed for changes. */
  state: number
  /** Why it was refused. */
  failedMsg?: string
  userId?: Id
  updator?: Id
  creatorName?: string
  isAnonymous?: Flag
  updatorName?: string
  isUpdateAnonymous?: Flag
  fieldMap?: Partial<Record<ArtistField, string>>
  /** On the entry's own answer: the stored rows, by which forms send back what they don't show. */
  fieldList?: ArtistFieldRow[]
}

/** Another name or group of an artist, inside the JSON text `associated_information`. */
export interface LinkedArtist {
  id: number
  pic: string
  starName: string
  artistChineseName?: string
  artistEnglishName?: string
}

/** Items of the structured values in a field map. */
export interface ReleaseLabel {
  value0?: string
  value1?: string
}
export interface Credit {
  value0?: string
  value1?: string
  /** Each an artist's name and id joined by "/". */
  value2?: string[]
}
export interface Song {
  value0?: string
  value1?: string
  value2?: string
  value3?: string
  value4?: string
}

/** One filter of a catalogue list; the list travels as JSON text in the field `selectTypeList`. */
export interface FilterEntry {
  type: string
  value?: Id | Id[]
  /** Asks for a likeness match rather than equality. */
  isLike?: 1
  /** `value` is a list, any of which may match. */
  isMultiple?: 1
}

/** What a rating rates: the goods of an order, its seller, an album's music, an album by the press, a version, a buyer. */
export const RatingBindType = { goods: 1, seller: 5, music: 6, press: 8, version: 9, buyer: 10 } as const
export type RatingBindType = (typeof RatingBindType)[keyof typeof RatingBindType]
/** Which part of a rating it is: goods, seller, catalogue score, catalogue text, buyer. */
export type RatingScoreType = 1 | 3 | 5 | 6 | 7

/** One part of a rating as the lists answer it; a catalogue row is the text part and carries its rating's score. */
export interface SysScore {
  id: number
  uniqueId: string
  uid: Id
  avatar?: string
  nickName?: string
  isAnonymity: Flag
  authenticationMsg?: AuthenticationMsg
  orderId: number
  bindId: number
  bindType: RatingBindType
  scoreType: RatingScoreType
  score: number
  musicScore?: number
  recordScore?: number
  evaluateText: string
  /** Picture addresses joined by ",". */
  buyShow: string
  isOpen: number
  isLike?: boolean
  numberLikes?: number
  createDate: string
  /** The goods of a review, with the chosen specifications as text. */
  product?: { id: Id; pic: string; title: string; skuList: { properties: string }[] }
}

/** One part of a rating as the app sends it. */
export interface ScorePart {
  bindId: Id
  bindType: Id
  score: number
  scoreType: RatingScoreType
  evaluateText: string
  buyShow: string
}

/** The averages of one entry: music (also a version's) and press. */
export interface RatingSummary {
  musicAvg?: number
  musicNo?: number
  recordAvg?: number
  recordNo?: number
}

export const VideoType = { portrait: 1, landscape: 2 } as const

/** A video of the material library. */
export interface MaterialVideo {
  id: number
  title: string
  createDate?: string
  browseCount: number
  user?: { avatar?: string; nickName?: string }
  /** `videoType`: see VideoType. The duration is in seconds. */
  params?: {
    video?: { coverURL?: string; duration?: number; playUrl?: string }
    videoType?: number
    videoId?: string
  }
  code?: string
  thumbsCount?: number
  isThumbs?: boolean
  collectCount?: number
  isCollect?: boolean
  pic?: string
  /** The record that it shows. */
  recordLibraryId?: Id
  recordLibraryName?: string
  recordLibrary?: Pick<RecordEntry, 'star'>
  /** Why it was refused. */
  remarks?: string
  failedMsg?: string
}

/** A video as it is sent in, with the address at which it plays as its text; `code` names the entry that it changes. */
export type VideoDraft = {
  pic?: string
  title: string
  text?: string
  params: { videoId?: string; recordLibraryId?: Id; videoType: number }
  rootCode: 'video'
  state: 1
  code?: string
}

/** A banner; its type says what `content` names. */
export interface Banner {
  pic: string
  type: number
  content?: string
}

/** A rating of an entry or, with an order's id, of what was bought; `scoreList` is the JSON text of a list of `ScorePart`. */
export type RatingDraft = {
  uid?: Id
  orderId: Id
  isOpen: Flag
  isAnonymity: Flag
  scoreList: string
}
