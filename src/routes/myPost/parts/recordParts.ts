import { ref } from 'vue'
import { picturesOf, starFields } from '@/catalogue/entryParts'
import { starsOf } from '@/catalogue/recordNames'
import { usePictures } from '@/forms/formPictures'
import type { RecordEntry } from '@/types/catalogue'
import type { ChosenArtist } from '@/types/catalogueForms'
import type { CmsContentField, RecordDraft } from '@/types/contributions'
import type { Names } from './names'

/** What the forms of albums and of versions share: names, artists and pictures. */
export function useRecordParts() {
  const names = ref<Names>({ name: '', chineseName: '', englishName: '' })
  const starObjList = ref<ChosenArtist[]>([])
  const pictures = usePictures(15)

  function restore(entry: RecordEntry) {
    const { chineseName = '', englishName = '' } = entry.fieldMap ?? {}
    names.value = { name: entry.title, chineseName, englishName }
    starObjList.value = starsOf(entry)
    pictures.restore(picturesOf(entry))
  }

  const draft = (addresses: string[], rows: CmsContentField[]): Omit<RecordDraft, 'isAnonymous'> => ({
    type: 2,
    title: names.value.name,
    pic: addresses[0] ?? '',
    url: addresses.join(','),
    ...starFields(starObjList.value),
    fieldList: rows,
    fieldGroup: rows[0]?.groupId ?? 0,
  })

  return { names, starObjList, pictures, restore, draft }
}
