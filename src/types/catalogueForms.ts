/**
 * Fields that forms expose with `defineExpose` to the record and artist pickers. A picker reads the current selection
 * from them, writes the new one and navigates back. Forms leave out the fields they don't need.
 */
import type { Id } from './account'
import type { RecordEntry, RecordRow, StarRef } from './catalogue'

/** Record or version. For a version, `title` is the version's name and `pid` the record's id, if known. */
export type ChosenRecord = Pick<RecordEntry, 'id' | 'title'> &
  Partial<Pick<RecordEntry, 'pid' | 'pic' | 'star' | 'fieldMap'>>
export type ChosenVersion = Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>
/** Artist with all names. The picker adds the portrait (`pic`). */
export type ChosenArtist = StarRef & { pic?: string }
export interface ChosenSong {
  musicCode?: string
  musicName?: string
  musicTime?: string
}

/**
 * Form fields for `library/record/index`, which selects a record and one of its versions. Query parameters:
 * - `isCheckRecordVersion: 1`: the version is optional.
 * - `isCheckRecord: 1`: versions are hidden.
 * - `isSearch: 1`: only records by the form's artists; the selection can be cleared.
 * - `isHideVersionBtn: 1`: hides the buttons that add entries.
 *
 * The search page can also be opened directly: `library/recordSearch/index` with `isSearch: 1`, and with `isVersion: 1`
 * to limit it to the form's artists.
 */
export interface RecordForm {
  /** Required: the pickers use this field to recognise the form. */
  recordObj?: ChosenRecord
  recordVersionObj?: ChosenVersion
  /** Artists of the record. Some pickers show only records by these artists. */
  starObjList: ChosenArtist[]
  /**
   * Set to true when another record or version has been selected, so that the form can update its title. Not set with
   * `isCheckRecord: 1`.
   */
  isUpdateTitle: boolean
  musicList: ChosenSong[]
}

/** Form fields for `library/artists/index`, which selects up to three artists, or one with `isRadio: 1`. */
export interface ArtistForm {
  starObjList: ChosenArtist[]
  /** Record by these artists; cleared when other artists are selected. */
  recordObj?: ChosenRecord
}

/** Form fields for `library/artists/index` with `isCredit: 1`, which selects the artists of one credit line. */
export interface CreditForm {
  /** Artists, each as "name/id". */
  creditList: { value?: string[] | '' }[]
  /** Index of the line to fill; set it before opening the picker. */
  creditIndex: number
  isUpdateCredit: boolean
}

/** Form fields for `myPost/content/index`, which edits an entry's introduction. The query selects the field: */
export interface IntroForm {
  /** `isRecord`, HTML. */
  params: { libraryDetails: string }
  /** `isRecordVersion`, HTML. */
  versionInformation: string
  /** `isArtist`, plain text. */
  brief: string
}

/** Form field for `library/import/index`, which selects a catalogue record and returns its full list row. */
export interface ImportForm {
  productObj?: RecordRow
}

/** Form field for `myPost/stars/index`, which selects a performing artist from the catalogue or takes a typed name. */
export interface StarForm {
  starObj?: { star: string; url?: string; label?: string[] | false }
}

/**
 * Form fields for `library/editorContent/editorContent`, a rich text editor. The query parameter `type` (1 to 3) or
 * `isGoods` selects the field:
 */
export interface TextForm {
  /** `type` 1 edits `libraryDetails`, `isGoods` edits `editorContent`. */
  params: { libraryDetails?: string; editorContent?: string }
  /** `type` 2. */
  versionInformation: string
  /** `type` 3. */
  copyrightLicensor: string
}

/**
 * Form field for `library/category/category`. `isRecommend: 1` offers merchandise categories, which need a subcategory;
 * `isRecommend: 0` offers record categories.
 */
export interface CategoryForm {
  params: { cateName?: string; categoryId?: Id }
}
