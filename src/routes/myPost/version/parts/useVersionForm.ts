import { computed, ref, watch } from 'vue'
import { readFields, type Track, tracks } from '@/catalogue/entryCodec'
import { starsOf } from '@/catalogue/recordNames'
import { firstProblem } from '@/forms/checks'
import { useAnswer } from '@/kit/answer'
import { together } from '@/kit/together'
import type { Id } from '@/types/account'
import type { RecordEntry } from '@/types/catalogue'
import type { ChosenRecord } from '@/types/catalogueForms'
import { type SaveQuery, useContribution } from '../../parts/contribution'
import { version } from '../../parts/saveKinds'
import { fetchEntry, type RecordStart, useRecordParts } from '../../parts/recordParts'
import { fetchTemplate } from '../../parts/template'
import {
  fetchVersionDictionaries,
  isOfficial,
  type VersionDictionaries,
  versionFields,
  type VersionValues,
} from './versionFields'

interface Start extends RecordStart<VersionDictionaries> {
  /** The album of a new version, if known. */
  album: RecordEntry | null
}

/** Whether a version is an official release. */
export type Answer = 'Yes' | 'No'

export function useVersionForm(query: SaveQuery & { recordId?: string }) {
  const start = useAnswer(
    together<Start>(
      {
        template: fetchTemplate(3),
        dictionaries: fetchVersionDictionaries(),
        entry: fetchEntry(query.id),
        album: fetchEntry(query.recordId),
      },
      'entry',
      'album',
    ),
  )
  const parts = useRecordParts()
  const { names, starObjList, pictures } = parts
  const recordObj = ref<ChosenRecord>()
  const officiallyIssued = ref<Answer>()
  const values = ref<VersionValues>()

  /** Tracks copied from the selected album, kept to detect edits by the user. */
  let brought: { by?: Id; songs: string } | undefined
  function takeSongs(into: VersionValues, songs: Track[]) {
    into.song_List = songs
    brought = { by: recordObj.value?.id, songs: JSON.stringify(songs) }
  }

  function restore({ dictionaries, entry, album }: Start) {
    const known = readFields(versionFields(dictionaries), entry?.fieldMap)
    if (album) {
      starObjList.value = starsOf(album)
      recordObj.value = { id: album.id, title: album.title }
      takeSongs(known, tracks.read(album.fieldMap?.song_List))
    }
    values.value = known
    if (!entry) return
    parts.restore(entry)
    recordObj.value = { id: entry.pid, title: entry.recordName ?? '' }
    if (known.officially_issued.length)
      officiallyIssued.value = known.officially_issued.every(isOfficial) ? 'Yes' : 'No'
    contribution.restore(entry)
  }
  // Only once, so that a reload doesn't overwrite the user's input.
  watch(
    () => start.data,
    (data) => data && restore(data),
    { once: true },
  )

  const fieldList = () =>
    start.data && values.value ? parts.fieldList(start.data, versionFields(start.data.dictionaries), values.value) : []

  function missing(): string | undefined {
    const written = values.value
    return firstProblem(
      [!starObjList.value.length, '请选择艺术家'],
      [!names.value.name, '请填写版本名称'],
      [!pictures.list.length, '请上传唱片图'],
      [!recordObj.value?.id, '请选择唱片'],
      [!officiallyIssued.value, '请选择是否为正式发行'],
      [!written?.officially_issued.length, '请选择非正式发行类型'],
      [!written?.Issuing_country.length, '请选择发行国家，地区'],
      [!written?.Issue_date.year, '请选择发行日期'],
      [!written?.album_properties.length, '请完善版本数据-版本属性信息'],
      [!written?.song_List.length, '请添加歌曲'],
    )
  }

  const contribution = useContribution(query, version, {
    pictures,
    missing,
    draft: (addresses, signature) => ({
      ...signature,
      ...parts.draft(addresses, fieldList()),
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
    set(songs: Track[] | undefined) {
      const written = values.value
      if (!written || !songs) return
      const isOwn = written.song_List.length > 0 && JSON.stringify(written.song_List) !== brought?.songs
      if (!isOwn || (brought && brought.by !== recordObj.value?.id)) takeSongs(written, songs)
    },
  })

  void start.load()
  return {
    start,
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
