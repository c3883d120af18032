import { shallowRef } from 'vue'
import { artistsOf } from '@/catalogue/recordNames'
import { callOrNotify } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage } from '@/kit/pages'
import type { RecordEntry, StarRef } from '@/types/catalogue'
import { library_info } from '@/types/endpoints'

/** Version in the format that the consignment form expects. */
interface ConsignedVersion extends Pick<RecordEntry, 'id' | 'fieldMap'> {
  name: string
  isCheckVersion: true
}

/** Fields that the consignment form reads from the version page, and a function that sets them and opens the form. */
export function useConsignment() {
  const { isActive } = usePage()
  const recordObj = shallowRef<RecordEntry>()
  const recordVersionObj = shallowRef<ConsignedVersion>()
  const starObjList = shallowRef<StarRef[]>([])

  const toConsignment = oneAtATime(async (version: RecordEntry) => {
    const album = await callOrNotify('GET', library_info, { id: version.pid }, { showLoading: false })
    if (!album.ok || !isActive.value) return
    recordObj.value = album.data
    recordVersionObj.value = { id: version.id, name: version.title, fieldMap: version.fieldMap, isCheckVersion: true }
    starObjList.value = artistsOf(version)
    openPage('consignment/addGoods/addGoods', { from: 'library/version/index' })
  })
  return { recordObj, recordVersionObj, starObjList, toConsignment }
}
