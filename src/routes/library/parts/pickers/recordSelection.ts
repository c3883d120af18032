import { shallowRef } from 'vue'
import { tracksField } from '@/catalogue/entryCodec'
import { artistsOf } from '@/catalogue/recordNames'
import { isVersion } from '@/catalogue/recordRoute'
import { useFormBelow } from '@/kit/formBelow'
import { msg } from '@/kit/toasts'
import type { RecordRow } from '@/types/catalogue'
import type { ChosenRecord, ChosenVersion, RecordForm } from '@/types/catalogueForms'

/** Query parameters of the record picker and its search page. "1" means yes. */
export interface RecordPickerQuery {
  /** The form takes only a record, without a version. */
  isCheckRecord?: string
  /** Selecting a version is optional. */
  isCheckRecordVersion?: string
  /** Hides the buttons for adding a record or a version to the catalogue. */
  isHideVersionBtn?: string
  /**
   * In the record picker: lists only records by the form's artists. On the search page: the form has opened the page
   * directly, without the record picker.
   */
  isSearch?: string
  /** On the search page: even a search by text finds only records by the form's artists. */
  isVersion?: string
}

/** Record and version selected for a form. Compared by id, so that they stay selected when the list reloads. */
export function useRecordSelection(query: RecordPickerQuery, page: 'picker' | 'search') {
  const canPickVersion = query.isCheckRecord !== '1'
  const isVersionOptional = query.isCheckRecordVersion === '1'
  const isVersionRequired = canPickVersion && !isVersionOptional
  const isSearch = query.isSearch === '1'

  /** Whether the record picker is between this page and the form. Both pages are then closed at the end. */
  const isOpenedByPicker = page === 'search' && !isSearch
  const { form, writeBackToPrevPage } = useFormBelow<RecordForm>('recordObj', isOpenedByPicker ? 2 : 1)
  const initialRecord = form?.recordObj
  /** The selected record. May be a version if the form contained one. */
  const recordObj = shallowRef(initialRecord)
  const initialVersion = isVersionRequired ? form?.recordVersionObj : undefined
  const recordVersionObj = shallowRef(initialVersion)
  const formArtists = form?.starObjList ?? []
  const starObjList = shallowRef(formArtists)

  /** Whether the record, or one of its versions, is selected. */
  const isPicked = ({ id }: RecordRow) => {
    const pickedRecord = recordObj.value
    return id === (pickedRecord && isVersion(pickedRecord) ? pickedRecord.pid : pickedRecord?.id)
  }
  const isPickedVersion = ({ id }: ChosenVersion) => id === (recordVersionObj.value ?? recordObj.value)?.id

  /** Selects a record, with its first version if the form needs one. Deselects a record that is already selected. */
  function checkItem(row: RecordRow) {
    const pickedRecord = isPicked(row) ? undefined : row
    recordObj.value = pickedRecord
    recordVersionObj.value = isVersionRequired ? pickedRecord?.version?.[0] : undefined
    starObjList.value = pickedRecord ? artistsOf(pickedRecord) : []
  }

  function checkVersion(row: RecordRow, version: ChosenVersion) {
    const isDeselected = isVersionOptional && isPickedVersion(version)
    // Needed even if the record is selected: `recordObj` may still be a version that the form contained.
    recordObj.value = row
    recordVersionObj.value = isDeselected ? undefined : version
    starObjList.value = artistsOf(row)
  }

  /**
   * Converts a version for forms that store either a record or a version in `recordObj`. Only the record picker with
   * `isSearch` adds the id of the version's record, `pid`.
   */
  const toChosenRecord = ({ name = '', id, fieldMap }: ChosenVersion, record: ChosenRecord): ChosenRecord => ({
    title: name,
    id,
    fieldMap,
    pid: page === 'picker' && isSearch ? record.id : undefined,
  })

  /** Writes the selection into the form and returns to it. */
  function okCheck() {
    const [record, version] = [recordObj.value, recordVersionObj.value]
    if (!record) return msg('请选择唱片')
    if (isVersionRequired && !version) return msg('请选择唱片版本')
    // If nothing was changed, leave the form as it is, including a title that the user has edited.
    if (record === initialRecord && version === initialVersion) return writeBackToPrevPage({})
    writeBackToPrevPage({
      recordObj: isVersionOptional && version ? toChosenRecord(version, record) : record,
      ...(canPickVersion && { recordVersionObj: version, starObjList: starObjList.value, isUpdateTitle: true }),
      ...(record !== initialRecord && { musicList: tracksField.parse(record.fieldMap?.song_List) }),
    })
  }

  /**
   * Returns to the form, and removes its record and artists. Without a record, here or in the form, the artists stay.
   */
  function noCheck() {
    writeBackToPrevPage(recordObj.value || initialRecord ? { recordObj: undefined, starObjList: [] } : {})
  }

  const isLimitedToArtists = page === 'picker' ? isSearch : isVersionOptional || query.isVersion === '1'
  return {
    form,
    /** Ids of the form's artists, if the list contains only their records. */
    artistIds: isLimitedToArtists && formArtists.length > 0 ? formArtists.map(({ id }) => id) : undefined,
    /** Names of the form's artists. */
    starText: formArtists.map(({ starName }) => starName).join('、'),
    canPickVersion,
    isPicked,
    isPickedVersion,
    checkItem,
    checkVersion,
    okCheck,
    noCheck,
  }
}

export type RecordSelection = ReturnType<typeof useRecordSelection>
