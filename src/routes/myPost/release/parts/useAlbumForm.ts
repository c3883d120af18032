import { ref, watch } from 'vue'
import { readFields } from '@/catalogue/entryCodec'
import { firstProblem } from '@/forms/checks'
import { useAnswer } from '@/kit/answer'
import { together } from '@/kit/together'
import { type SaveQuery, useContribution } from '../../parts/contribution'
import { fetchEntry, type RecordStart, useRecordParts } from '../../parts/recordParts'
import { album } from '../../parts/saveKinds'
import { fetchTemplate } from '../../parts/template'
import { type AlbumDictionaries, albumFields, type AlbumValues, fetchAlbumDictionaries } from './albumFields'

export function useAlbumForm(query: SaveQuery) {
  const start = useAnswer(
    together<RecordStart<AlbumDictionaries>>(
      {
        template: fetchTemplate(2),
        dictionaries: fetchAlbumDictionaries(),
        entry: fetchEntry(query.id),
      },
      'entry',
    ),
  )
  const parts = useRecordParts()
  const { names, starObjList, pictures } = parts
  const params = ref({ libraryDetails: '' })
  const values = ref<AlbumValues>()

  function restore({ dictionaries, entry }: RecordStart<AlbumDictionaries>) {
    values.value = readFields(albumFields(dictionaries), entry?.fieldMap)
    if (!entry) return
    parts.restore(entry)
    params.value.libraryDetails = entry.libraryDetails ?? ''
    contribution.restore(entry)
  }
  // Only once, so that a reload doesn't overwrite the user's input.
  watch(
    () => start.data,
    (data) => data && restore(data),
    { once: true },
  )

  const fieldList = () =>
    start.data && values.value ? parts.fieldList(start.data, albumFields(start.data.dictionaries), values.value) : []

  function missing(): string | undefined {
    const written = values.value
    return firstProblem(
      [!starObjList.value.length, '请选择艺术家'],
      [!names.value.name, '请填写唱片名称'],
      [!pictures.list.length, '请上传唱片图'],
      [!written?.record_category, '请选择发行属性'],
      [!written?.languages.length, '请选择唱片语种'],
      [!written?.music_type.length, '请选择音乐类型'],
      [!written?.region, '请选择唱片首发国家，地区'],
      [!written?.year, '请选择发行年代'],
      [!written?.Issue_date.year, '请填写发行日期'],
      [!written?.song_List.length, '请添加唱片曲目'],
    )
  }

  const contribution = useContribution(query, album, {
    pictures,
    missing,
    draft: (addresses, signature) => ({
      ...signature,
      ...parts.draft(addresses, fieldList()),
      libraryDetails: params.value.libraryDetails,
    }),
  })

  void start.load()
  return { start, names, starObjList, pictures, params, values, contribution }
}
