import { computed, ref, watch } from 'vue'
import { parseFields, type Track, tracksField } from '@/catalogue/entryCodec'
import { artistsOf } from '@/catalogue/recordNames'
import { firstErrorMessage } from '@/forms/checks'
import { useResource } from '@/kit/resource'
import { combineRequests } from '@/kit/combineRequests'
import type { Id } from '@/types/account'
import type { RecordEntry } from '@/types/catalogue'
import type { ChosenRecord } from '@/types/catalogueForms'
import { type SaveQuery, useContribution } from '../../parts/contribution'
import { versionSaveKind } from '../../parts/saveKinds'
import { createEntryLoader, type InitialRecordData, useRecordBasics } from '../../parts/recordBasics'
import { createTemplateLoader, TemplateType } from '../../parts/template'
import {
  createVersionDictionaryLoader,
  isOfficial,
  type VersionDictionaries,
  versionFields,
  type VersionValues,
} from './versionFields'

interface InitialData extends InitialRecordData<VersionDictionaries> {
  /** Album preselected for a new version; null if the form was opened without one. */
  album: RecordEntry | null
}

export type YesOrNo = 'Yes' | 'No'

export function useVersionForm(query: SaveQuery & { recordId?: string }) {
  const initialData = useResource(
    combineRequests<InitialData>(
      {
        template: createTemplateLoader(TemplateType.version),
        dictionaries: createVersionDictionaryLoader(),
        entry: createEntryLoader(query.id),
        album: createEntryLoader(query.recordId),
      },
      // If the server refuses the entry or the album, the page shows that the version doesn't exist.
      'entry',
      'album',
    ),
  )
  const basics = useRecordBasics()
  const { names, starObjList, pictures } = basics
  const recordObj = ref<ChosenRecord>()
  const officiallyIssued = ref<YesOrNo>()
  const values = ref<VersionValues>()

  /** Album whose tracks were copied to the form, and the JSON text of these tracks, to detect edits by the user. */
  let copiedTracks: { albumId?: Id; json: string } | undefined
  function copyTracks(target: VersionValues, tracks: Track[]) {
    target.song_List = tracks
    copiedTracks = { albumId: recordObj.value?.id, json: JSON.stringify(tracks) }
  }

  function fillForm({ dictionaries, entry, album }: InitialData) {
    const storedValues = parseFields(versionFields(dictionaries), entry?.fieldMap)
    if (album) {
      starObjList.value = artistsOf(album)
      recordObj.value = { id: album.id, title: album.title }
      copyTracks(storedValues, tracksField.parse(album.fieldMap?.song_List))
    }
    values.value = storedValues
    if (!entry) return
    basics.restore(entry)
    recordObj.value = { id: entry.pid, title: entry.recordName ?? '' }
    if (storedValues.officially_issued.length)
      officiallyIssued.value = storedValues.officially_issued.every(isOfficial) ? 'Yes' : 'No'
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
      ? basics.createFieldList(initialData.data, versionFields(initialData.data.dictionaries), values.value)
      : []

  function missingFieldMessage(): string | undefined {
    const currentValues = values.value
    return firstErrorMessage(
      [!starObjList.value.length, '请选择艺术家'],
      [!names.value.name, '请填写版本名称'],
      [!pictures.list.length, '请上传唱片图'],
      [!recordObj.value?.id, '请选择唱片'],
      [!officiallyIssued.value, '请选择是否为正式发行'],
      [!currentValues?.officially_issued.length, '请选择非正式发行类型'],
      [!currentValues?.Issuing_country.length, '请选择发行国家，地区'],
      [!currentValues?.Issue_date.year, '请选择发行日期'],
      [!currentValues?.album_properties.length, '请完善版本数据-版本属性信息'],
      [!currentValues?.song_List.length, '请添加歌曲'],
    )
  }

  const contribution = useContribution(query, versionSaveKind, {
    pictures,
    missingFieldMessage,
    createDraft: (urls, commonFields) => ({
      ...commonFields,
      ...basics.createDraft(urls, createFieldList()),
      pid: recordObj.value?.id,
    }),
  })

  const versionInformation = computed({
    get: () => values.value?.version_information ?? '',
    set: (html) => values.value && (values.value.version_information = html),
  })
  /**
   * Set by the record picker to the tracks of the selected album. Tracks that the user has entered or edited are kept,
   * unless they started as a copy of another album's tracks.
   */
  const musicList = computed({
    get: () => values.value?.song_List,
    set(tracks: Track[] | undefined) {
      const currentValues = values.value
      if (!currentValues || !tracks) return
      const hasOwnTracks =
        currentValues.song_List.length > 0 && JSON.stringify(currentValues.song_List) !== copiedTracks?.json
      if (!hasOwnTracks || (copiedTracks && copiedTracks.albumId !== recordObj.value?.id))
        copyTracks(currentValues, tracks)
    },
  })

  void initialData.load()
  return {
    initialData,
    names,
    starObjList,
    recordObj,
    pictures,
    officiallyIssued,
    values,
    versionInformation,
    musicList,
    contribution,
  }
}
