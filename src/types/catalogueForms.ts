/**
 * To let the user select an artist or edit a long text, a form opens another page: a picker or an editor. That page
 * reads the value from the form, writes the new one back and closes. These types list the fields that a form exposes
 * with `defineExpose` for each picker or editor. A form can leave out the fields that it doesn't need.
 */
import type { Id } from './account'
import type { RecordEntry, RecordRow, StarRef } from './catalogue'

/**
 * Record that the user has selected. If the version is optional and the user has selected one, this is the version:
 * `title` is its name, and `pid`, if present, the id of the record.
 */
export type ChosenRecord = Pick<RecordEntry, 'id' | 'title'> &
  Partial<Pick<RecordEntry, 'pid' | 'pic' | 'star' | 'fieldMap'>>
export type ChosenVersion = Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>
/** Artist with all names. The picker adds the portrait (`pic`). */
export type ChosenArtist = StarRef & { pic?: string }
/** Song of the selected record. */
export interface ChosenSong {
  /** Position on the record, such as "A1". */
  musicCode?: string
  musicName?: string
  /** Duration. */
  musicTime?: string
}

/**
 * Form fields for the record picker, `library/record/index`. The user selects a record and one of its versions. Query
 * parameters:
 * - `isCheckRecordVersion: 1`: the version is optional.
 * - `isCheckRecord: 1`: versions are hidden.
 * - `isSearch: 1`: shows only records by the artists in `starObjList`, if there are any. The selection can be cleared.
 * - `isHideVersionBtn: 1`: hides the buttons for adding a record or version to the catalogue.
 *
 * A form can also open the picker's search page directly, `library/recordSearch/index`. Query parameters:
 * - `isSearch: 1`: required, so that the search page returns to the form.
 * - `isVersion: 1`: shows only records by the artists in `starObjList`, if there are any.
 */
export interface RecordForm {
  /** Expose this field even while it is undefined: the pickers recognise the form by it. */
  recordObj?: ChosenRecord
  recordVersionObj?: ChosenVersion
  starObjList: ChosenArtist[]
  /**
   * The picker sets this to true when the user has selected another record or version, so that the form can update its
   * title. Not with `isCheckRecord: 1`.
   */
  isUpdateTitle: boolean
  musicList: ChosenSong[]
}

/**
 * Form fields for the artist picker, `library/artists/index`. The user selects up to three artists or, with the query
 * parameter `isRadio: 1`, a single one. With `isRadio: 1` or `canClear: 1`, the selection can be cleared.
 */
export interface ArtistForm {
  starObjList: ChosenArtist[]
  /** Record by these artists; cleared when other artists are selected. */
  recordObj?: ChosenRecord
}

/**
 * Form fields for the artist picker, `library/artists/index`, with the query parameter `isCredit: 1`. The user selects
 * the artists for one line of the credits.
 */
export interface CreditForm {
  /** Lines of the credits. `value` contains the artists of a line, each as "name/id". */
  creditList: { value?: string[] | '' }[]
  /** Index of the line for which the user selects artists. The form sets it before it opens the picker. */
  creditIndex: number
  /** The picker sets this to true when the user has selected artists. */
  isUpdateCredit: boolean
}

/**
 * Form fields for the introduction editor, `myPost/content/index`. One of the query parameters `isRecord`,
 * `isRecordVersion` and `isArtist` determines which field the user edits.
 */
export interface IntroForm {
  /** With `isRecord`. HTML. */
  params: { libraryDetails: string }
  /** With `isRecordVersion`. HTML. */
  versionInformation: string
  /** With `isArtist`. Plain text. */
  brief: string
}

/** Form field for the import page, `library/import/index`. The user selects a record of the catalogue. */
export interface ImportForm {
  productObj?: RecordRow
}

/** Form field for `myPost/stars/index`. The user selects an artist of the catalogue, or types a name. */
export interface StarForm {
  /** `star` is the name. `url` and `label` are copied from an `ArtistGroup`; `label` is false if it has no labels. */
  starObj?: { star: string; url?: string; label?: string[] | false }
}

/**
 * Form fields for the rich-text editor, `library/editorContent/editorContent`. The query parameter `type` or `isGoods`
 * determines which field the user edits.
 */
export interface TextForm {
  params: {
    /** With `type: 1`. */
    libraryDetails?: string
    /** With `isGoods`. */
    editorContent?: string
  }
  /** With `type: 2`. */
  versionInformation: string
  /** With `type: 3`. */
  copyrightLicensor: string
}

/**
 * Form field for the category picker, `library/category/category`. With the query parameter `isRecommend: 0`, it shows
 * the categories of records; with 1 those of merchandise, of which the user has to select a subcategory.
 */
export interface CategoryForm {
  params: { cateName?: string; categoryId?: Id }
}
