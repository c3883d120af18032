/**
 * What forms offer (`defineExpose`) that name records or artists of the catalogue. The pickers start from these fields,
 * write the choice into them and go back; a field that a form has no use for, it leaves out.
 */
import type { Id } from './account'
import type { RecordEntry, RecordRow, StarRef } from './catalogue'

/** A record, or one of its versions: then the title is the version's name, and `pid` its record where that is known. */
export type ChosenRecord = Pick<RecordEntry, 'id' | 'title'> &
  Partial<Pick<RecordEntry, 'pid' | 'pic' | 'star' | 'fieldMap'>>
export type ChosenVersion = Pick<RecordEntry, 'id' | 'name' | 'fieldMap'>
/** An artist under all names, with the portrait when the choice was made here. */
export type ChosenArtist = StarRef & { pic?: string }
export interface ChosenSong {
  musicCode?: string
  musicName?: string
  musicTime?: string
}

/**
 * A form opens `library/record/index`, which asks for a record and one of its versions. `isCheckRecordVersion: 1` leaves
 * the version to the user, `isCheckRecord: 1` shows none. `isSearch: 1` offers only records of the form's artists and lets
 * the user take the choice away; `isHideVersionBtn: 1` hides the ways to add entries. The picker's search can be opened by
 * itself: `library/recordSearch/index` with `isSearch: 1`, and with `isVersion: 1` for the form's artists only.
 */
export interface RecordForm {
  /** The field by which the pickers know a form, so it must be there. */
  recordObj?: ChosenRecord
  recordVersionObj?: ChosenVersion
  /** The artists of the record. Before one is chosen, the form's artists narrow what some pickers offer. */
  starObjList: ChosenArtist[]
  /** Set by each choice: the form may fill its title anew. */
  isUpdateTitle: boolean
  /** The songs of a record chosen just now. */
  musicList: ChosenSong[]
}

/** A form opens `library/artists/index` for up to three artists, or with `isRadio: 1` for one. */
export interface ArtistForm {
  starObjList: ChosenArtist[]
  /** A record of these artists: emptied when others are chosen. */
  recordObj?: ChosenRecord
}

/** With `isCredit: 1` the artists fill one line of a record's credits instead. */
export interface CreditForm {
  /** Of each artist the name and the id, joined by "/". */
  creditList: { value?: string[] | '' }[]
  /** The line to fill, set before the picker opens. */
  creditIndex: number
  isUpdateCredit: boolean
}

/** A form opens `myPost/content/index` with one of the flags, to have the introduction of its entry written there. */
export interface IntroForm {
  /** `isRecord`: HTML. */
  params: { libraryDetails: string }
  /** `isRecordVersion`: HTML. */
  versionInformation: string
  /** `isArtist`: plain text. */
  brief: string
}

/** A form opens `library/import/index`, which gives it a record of the catalogue as it stands in the list. */
export interface ImportForm {
  productObj?: RecordRow
}

/** A form opens `myPost/stars/index` for a performing artist: one of the catalogue, or just a name. */
export interface StarForm {
  starObj?: { star: string; url?: string; label?: string[] | false }
}

/**
 * A form opens `library/editorContent/editorContent` with the `type` of the text (1 to 3) or with `isGoods`, to have HTML
 * written there.
 */
export interface TextForm {
  /** 1, and for goods. */
  params: { libraryDetails?: string; editorContent?: string }
  /** 2 */
  versionInformation: string
  /** 3 */
  copyrightLicensor: string
}

/** A form opens `library/category/category` with `isRecommend` 1 for merchandise, which needs a subcategory, or 0 for records. */
export interface CategoryForm {
  params: { cateName?: string; categoryId?: Id }
}
