import { shallowRef } from 'vue'
import { tracks } from '@/catalogue/entryCodec'
import { starsOf } from '@/catalogue/recordNames'
import { isVersion } from '@/catalogue/recordPage'
import { useFormBelow } from '@/kit/formBelow'
import { msg } from '@/kit/notices'
import type { RecordRow } from '@/types/catalogue'
import type { ChosenRecord, ChosenVersion, RecordForm } from '@/types/catalogueForms'

/** The route parameters of the record picker and its search; each is on when it is 1. */
export interface RecordQuery {
  isCheckRecord?: string
  isCheckRecordVersion?: string
  isHideVersionBtn?: string
  /** On the search: a form has opened it by itself, not the picker. */
  isSearch?: string
  isVersion?: string
}

/** The record that a form gets, and the version of it. What is ticked follows from them, on all rows and after each reload. */
export function useRecordChoice(query: RecordQuery, page: 'picker' | 'search') {
  const hasVersions = query.isCheckRecord !== '1'
  const mayBeRecord = query.isCheckRecordVersion === '1'
  const needsVersion = hasVersions && !mayBeRecord
  const isSearch = query.isSearch === '1'

  // A search that the picker has opened closes the picker too.
  const { form, writeBackToPrevPage } = useFormBelow<RecordForm>('recordObj', page === 'search' && !isSearch ? 2 : 1)
  const before = form?.recordObj
  const recordObj = shallowRef(before)
  const versionBefore = needsVersion ? form?.recordVersionObj : undefined
  const recordVersionObj = shallowRef(versionBefore)
  const stars = form?.starObjList ?? []
  const starObjList = shallowRef(stars)

  const isPicked = ({ id }: RecordRow) => {
    const chosen = recordObj.value
    return id === (chosen && isVersion(chosen) ? chosen.pid : chosen?.id)
  }
  const isPickedVersion = ({ id }: ChosenVersion) => id === (recordVersionObj.value ?? recordObj.value)?.id

  function checkItem(row: RecordRow) {
    const picked = isPicked(row) ? undefined : row
    recordObj.value = picked
    recordVersionObj.value = needsVersion ? picked?.version?.[0] : undefined
    starObjList.value = picked ? starsOf(picked) : []
  }

  function checkVersion(row: RecordRow, version: ChosenVersion) {
    const isDropped = mayBeRecord && isPickedVersion(version)
    // The form may have held a version in the record's place.
    recordObj.value = row
    recordVersionObj.value = isDropped ? undefined : version
    starObjList.value = starsOf(row)
  }

  /** A version as the one thing that the form names. Only the picker that is opened with `isSearch` tells its record. */
  const summaryOf = ({ name = '', id, fieldMap }: ChosenVersion, record: ChosenRecord): ChosenRecord => ({
    title: name,
    id,
    fieldMap,
    pid: page === 'picker' && isSearch ? record.id : undefined,
  })

  function okCheck() {
    const [record, version] = [recordObj.value, recordVersionObj.value]
    if (!record) return msg('请选择唱片')
    if (needsVersion && !version) return msg('请选择唱片版本')
    // Who has only looked finds the form as it was, with the title that was typed since.
    if (record === before && version === versionBefore) return writeBackToPrevPage({})
    writeBackToPrevPage({
      recordObj: mayBeRecord && version ? summaryOf(version, record) : record,
      ...(hasVersions && { recordVersionObj: version, starObjList: starObjList.value, isUpdateTitle: true }),
      ...(record !== before && { musicList: tracks.read(record.fieldMap?.song_List) }),
    })
  }

  /** Leaves the form without a record; one that had none keeps its artists. */
  function noCheck() {
    writeBackToPrevPage(recordObj.value || before ? { recordObj: undefined, starObjList: [] } : {})
  }

  const narrows = page === 'picker' ? isSearch : mayBeRecord || query.isVersion === '1'
  return {
    form,
    /** The artists whose records are offered, as long as the page is open. */
    starId: narrows && stars.length > 0 ? stars.map(({ id }) => id) : undefined,
    starText: stars.map(({ starName }) => starName).join('、'),
    hasVersions,
    isPicked,
    isPickedVersion,
    checkItem,
    checkVersion,
    okCheck,
    noCheck,
  }
}

export type RecordChoice = ReturnType<typeof useRecordChoice>
