import { ref, watch } from 'vue'
import { parseFields } from '@/catalogue/entryCodec'
import { firstErrorMessage } from '@/forms/checks'
import { useResource } from '@/kit/resource'
import { combineRequests } from '@/kit/combineRequests'
import { type SaveQuery, useContribution } from '../../parts/contribution'
import { createEntryLoader, type InitialRecordData, useRecordBasics } from '../../parts/recordBasics'
import { albumSaveKind } from '../../parts/saveKinds'
import { createTemplateLoader, TemplateType } from '../../parts/template'
import { type AlbumDictionaries, albumFields, type AlbumValues, createAlbumDictionaryLoader } from './albumFields'

export function useAlbumForm(query: SaveQuery) {
  const initialData = useResource(
    combineRequests<InitialRecordData<AlbumDictionaries>>(
      {
        template: createTemplateLoader(TemplateType.album),
        dictionaries: createAlbumDictionaryLoader(),
        entry: createEntryLoader(query.id),
      },
      'entry',
    ),
  )
  const basics = useRecordBasics()
  const { names, starObjList, pictures } = basics
  /** `libraryDetails` is the introduction as HTML, which the user edits on another page. */
  const params = ref({ libraryDetails: '' })
  const values = ref<AlbumValues>()

  function fillForm({ dictionaries, entry }: InitialRecordData<AlbumDictionaries>) {
    values.value = parseFields(albumFields(dictionaries), entry?.fieldMap)
    if (!entry) return
    basics.restore(entry)
    params.value.libraryDetails = entry.libraryDetails ?? ''
    contribution.restore(entry)
  }
  // Only once, so that a reload doesn't overwrite the user's input.
  watch(
    () => initialData.data,
    (data) => data && fillForm(data),
    { once: true },
  )

  const createFieldList = () =>
    initialData.data && values.value
      ? basics.createFieldList(initialData.data, albumFields(initialData.data.dictionaries), values.value)
      : []

  function missingFieldMessage(): string | undefined {
    const currentValues = values.value
    return firstErrorMessage(
      [!starObjList.value.length, '请选择艺术家'],
      [!names.value.name, '请填写唱片名称'],
      [!pictures.list.length, '请上传唱片图'],
      [!currentValues?.record_category, '请选择发行属性'],
      [!currentValues?.languages.length, '请选择唱片语种'],
      [!currentValues?.music_type.length, '请选择音乐类型'],
      [!currentValues?.region, '请选择唱片首发国家，地区'],
      [!currentValues?.year, '请选择发行年代'],
      [!currentValues?.Issue_date.year, '请填写发行日期'],
      [!currentValues?.song_List.length, '请添加唱片曲目'],
    )
  }

  const contribution = useContribution(query, albumSaveKind, {
    pictures,
    missingFieldMessage,
    createDraft: (urls, commonFields) => ({
      ...commonFields,
      ...basics.createDraft(urls, createFieldList()),
      libraryDetails: params.value.libraryDetails,
    }),
  })

  void initialData.load()
  return { initialData, names, starObjList, pictures, params, values, contribution }
}
