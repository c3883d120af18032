/**
 * Fields that catalogue forms expose with `defineExpose` to the pages on which the user selects or edits their values.
 * Such a page reads the current value from the form, writes the new one and navigates back. Forms leave out the fields
 * that they don't need.
 */
import type { Id } from './account'
import type { RecordEntry, RecordRow, ArtistRef } from './catalogue'

/**
 * Value of `recordObj`: the selected record. If the form also accepts records without a version and the user has
 * selected a version, it is the version: `title` is then the version's name, and `pid`, if present, the record's id.
 */
export type ChosenRecord = Pick<RecordEntry, 'id' | 'title'> &
  Partial<Pick<RecordEntry, 'pid' | 'pic' | 'star' | 'fieldMap'>>
/** Value of `recordVersionObj`: the selected version of the record. */
export type ChosenVersion = Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>
/** Artist with all names. The picker adds the portrait (`pic`). */
export type ChosenArtist = ArtistRef & { pic?: string }
export interface ChosenSong {
  musicCode?: string
  musicName?: string
  musicTime?: string
}

/**
 * Form fields for `library/record/index`, which selects a record and one of its versions. Query parameters:
 * - `isCheckRecordVersion: 1`: the version is optional.
 * - `isCheckRecord: 1`: versions are hidden.
 * - `isSearch: 1`: if the form has artists, only their records are shown. The selection can be cleared.
 * - `isHideVersionBtn: 1`: hides the buttons that add entries.
 *
 * A form can also open the search page, `library/recordSearch/index`, without the picker. Query parameters:
 * - `isSearch: 1`: required, so that the search page returns to the form. Doesn't limit the records.
 * - `isVersion: 1`: if the form has artists, only their records are shown.
 */
export interface RecordForm {
  /** Expose this field even while it is undefined: the pickers recognise the form by it. */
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

/** Form fields for `library/artists/index` with `isCredit: 1`, which selects the artists of one line of the credits. */
export interface CreditForm {
  /** Lines of the credits. `value` contains the artists of a line, each as "name/id". */
  creditList: { value?: string[] | '' }[]
  /** Index of the line to fill; set it before opening the picker. */
  creditIndex: number
  /** Set to true when the user has selected artists. */
  isUpdateCredit: boolean
}

/** Form fields for `myPost/content/index`, which edits an entry's introduction. A query parameter selects the field. */
export interface IntroForm {
  /** HTML, edited with the query parameter `isRecord`. */
  params: { libraryDetails: string }
  /** HTML, edited with the query parameter `isRecordVersion`. */
  versionInformation: string
  /** Plain text, edited with the query parameter `isArtist`. */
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
 * Form fields for `library/editorContent/editorContent`, a rich text editor. The query parameters `type` and `isGoods`
 * select the field.
 */
export interface TextForm {
  /** `libraryDetails` is edited with `type: 1`, `editorContent` with `isGoods`. */
  params: { libraryDetails?: string; editorContent?: string }
  /** Edited with `type: 2`. */
  versionInformation: string
  /** Edited with `type: 3`. */
  copyrightLicensor: string
}

/**
 * Form field for `library/category/category`. `isRecommend: 1` offers merchandise categories, which need a subcategory;
 * `isRecommend: 0` offers record categories.
 */
export interface CategoryForm {
  params: { cateName?: string; categoryId?: Id }
}
