import { ref, watch } from 'vue'
import { readFields } from '@/catalogue/entryCodec'
import { firstProblem } from '@/forms/checks'
import { useAnswer } from '@/kit/answer'
import { together } from '@/kit/together'
import { type SaveQuery, useContribution } from '../../parts/contribution'
import { askEntry, type RecordStart, useRecordParts } from '../../parts/recordParts'
import { album } from '../../parts/saveKinds'
import { askTemplate } from '../../parts/template'
import { type AlbumDictionaries, albumFields, type AlbumValues, askAlbumDictionaries } from './albumFields'

/** What the form of an album holds, from what the server has to what it gets. */
export function useAlbumForm(query: SaveQuery) {
  const start = useAnswer(
    together<RecordStart<AlbumDictionaries>>(
      {
        template: askTemplate(2),
        dictionaries: askAlbumDictionaries(),
        entry: askEntry(query.id),
      },
      'entry',
    ),
  )
  const parts = useRecordParts()
  const { names, starObjList, pictures } = parts
  const params = ref({ libraryDetails: '' })
  /** Absent until everything is there that the form starts from. */
  const values = ref<AlbumValues>()

  function restore({ dictionaries, entry }: RecordStart<AlbumDictionaries>) {
    values.value = readFields(albumFields(dictionaries), entry?.fieldMap)
    if (!entry) return
    parts.restore(entry)
    params.value.libraryDetails = entry.libraryDetails ?? ''
    contribution.restore(entry)
  }
  // Only once: whatever the server says later, what was typed stays.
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
