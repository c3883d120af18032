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
  yearIssue?: string
  musicScore?: number
  creatorName?: string
  isAnonymous?: Flag
  updatorName?: string
  isUpdateAnonymous?: Flag
  /** 2: awaiting review, and closed for changes until then. */
  state: number
  haveNo?: number
  wantNo?: number
  isHave?: Flag
  isWant?: Flag
  fieldMap: Partial<Record<RecordField, string>>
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
export type RatingBindType = 1 | 5 | 6 | 8 | 9 | 10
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
  isLike: boolean
  numberLikes: number
  createDate: string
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

/** A video of the material library. */
export interface MaterialVideo {
  id: number
  title: string
  createDate: string
  browseCount: number
  user: { avatar?: string; nickName?: string }
  params: { video: { coverURL?: string; duration?: number; playUrl?: string }; videoType?: number }
  code?: string
  thumbsCount?: number
  isThumbs?: boolean
  collectCount?: number
  isCollect?: boolean
}

/** A banner; its type says what `content` names. */
export interface Banner {
  pic: string
  type: number
  content?: string
}
