import { ref } from 'vue'
import { type FieldTable, fillTemplate } from '@/catalogue/entryCodec'
import { pictureUrls, starFields } from '@/catalogue/entryParts'
import { artistsOf } from '@/catalogue/recordNames'
import { usePictures } from '@/forms/formPictures'
import { call, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import type { RecordEntry } from '@/types/catalogue'
import type { ChosenArtist } from '@/types/catalogueForms'
import type { CmsContentField, RecordDraft } from '@/types/contributions'
import { library_info } from '@/types/endpoints'
import { MAX_PICTURE_COUNT } from './contribution'
import type { Names } from './names'

export const createEntryLoader = (id?: Id) => async (): Promise<Outcome<RecordEntry | null>> =>
  id ? call('GET', library_info, { id }) : { ok: true, data: null }

/** Data that a record or version form needs before it can be shown. */
export interface InitialRecordData<Dictionaries> {
  template: CmsContentField[]
  dictionaries: Dictionaries
  /** Null for a new entry. */
  entry: RecordEntry | null
}

/** Form state that albums and versions share: names, artists and pictures. */
export function useRecordBasics() {
  const names = ref<Names>({ name: '', chineseName: '', englishName: '' })
  const starObjList = ref<ChosenArtist[]>([])
  const pictures = usePictures(MAX_PICTURE_COUNT)

  function restore(entry: RecordEntry) {
    const { chineseName = '', englishName = '' } = entry.fieldMap ?? {}
    names.value = { name: entry.title, chineseName, englishName }
    starObjList.value = artistsOf(entry)
    pictures.restore(pictureUrls(entry))
  }

  function createFieldList<Values extends object>(
    { template, entry }: Pick<InitialRecordData<object>, 'template' | 'entry'>,
    fields: FieldTable<Values>,
    values: Values,
  ): CmsContentField[] {
    const { chineseName, englishName } = names.value
    return fillTemplate(template, fields, { ...values, chineseName, englishName }, entry?.fieldMap)
  }

  const createDraft = (urls: string[], filledFields: CmsContentField[]): Omit<RecordDraft, 'isAnonymous'> => ({
    // The same for albums and versions.
    type: 2,
    title: names.value.name,
    pic: urls[0] ?? '',
    url: urls.join(','),
    ...starFields(starObjList.value),
    fieldList: filledFields,
    fieldGroup: filledFields[0]?.groupId ?? 0,
  })

  return { names, starObjList, pictures, restore, createFieldList, createDraft }
}
