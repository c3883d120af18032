import { shallowRef } from 'vue'
import { starsOf } from '@/catalogue/recordNames'
import { callAloud } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage } from '@/kit/pages'
import type { RecordEntry, StarRef } from '@/types/catalogue'
import { library_info } from '@/types/endpoints'

/** A version in the form in which the consignment form takes it over. */
interface ChosenVersion extends Pick<RecordEntry, 'id' | 'fieldMap'> {
  name: string
  isCheckVersion: true
}

/** The road to selling one's own copy: the form above takes the record, its version and its artists from this page. */
export function useConsignment() {
  const { isFront } = usePage()
  const recordObj = shallowRef<RecordEntry>()
  const recordVersionObj = shallowRef<ChosenVersion>()
  const starObjList = shallowRef<StarRef[]>([])

  const toConsignment = oneAtATime(async (version: RecordEntry) => {
    const album = await callAloud('GET', library_info, { id: version.pid }, false)
    if (!album.ok || !isFront.value) return
    recordObj.value = album.data
    recordVersionObj.value = { id: version.id, name: version.title, fieldMap: version.fieldMap, isCheckVersion: true }
    starObjList.value = starsOf(version)
    openPage('consignment/addGoods/addGoods', { from: 'library/version/index' })
  })
  return { recordObj, recordVersionObj, starObjList, toConsignment }
}
