import { computed, ref, watch } from 'vue'
import { parseFields } from '@/catalogue/entryCodec'
import { pictureUrls } from '@/catalogue/entryParts'
import { firstErrorMessage } from '@/forms/checks'
import { usePictures } from '@/forms/formPictures'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import { combineRequests } from '@/kit/combineRequests'
import type { Artist } from '@/types/catalogue'
import type { ChosenArtist } from '@/types/catalogueForms'
import type { ArtistDraft } from '@/types/contributions'
import { singer_info } from '@/types/endpoints'
import { MAX_PICTURE_COUNT, type SaveQuery, useContribution } from '../../parts/contribution'
import { artistSaveKind } from '../../parts/saveKinds'
import { fetchArtistTemplate, type ArtistTemplate } from '../../parts/template'
import {
  type ArtistDictionaries,
  artistFields,
  createArtistRows,
  type ArtistValues,
  createArtistDictionaryLoader,
} from './artistFields'

interface InitialData {
  template: ArtistTemplate
  dictionaries: ArtistDictionaries
  /** Null for a new artist. */
  entry: Artist | null
}

export function useArtistForm(query: SaveQuery) {
  const { id } = query
  const initialData = useResource(
    combineRequests<InitialData>(
      {
        template: fetchArtistTemplate,
        dictionaries: createArtistDictionaryLoader(),
        entry: async (): Promise<Outcome<Artist | null>> =>
          id ? call('GET', singer_info, { id }) : { ok: true, data: null },
      },
      // If the server refuses this request, the page shows that the artist doesn't exist.
      'entry',
    ),
  )
  const starName = ref('')
  const pictures = usePictures(MAX_PICTURE_COUNT)
  const brief = ref('')
  /** Groups that the artist belongs to, and other stage names. */
  const starObjList = ref<ChosenArtist[]>([])
  const values = ref<ArtistValues>()

  function fillForm({ dictionaries, entry }: InitialData) {
    const storedValues = parseFields(artistFields(dictionaries), entry?.fieldMap)
    values.value = storedValues
    if (!entry) return
    starName.value = entry.starName
    starObjList.value = storedValues.associated_information
    pictures.restore(pictureUrls({ pic: entry.pic, url: entry.imgUrl }))
    brief.value = entry.brief ?? ''
    contribution.restore(entry)
  }
  // Only once, so that a reload doesn't overwrite the user's input.
  watch(
    () => initialData.data,
    (data) => data && fillForm(data),
    { once: true },
  )

  function missingFieldMessage(): string | undefined {
    const currentValues = values.value
    return firstErrorMessage(
      [!starName.value, '请填写艺人名称'],
      [!pictures.list.length, '请上传艺人照片'],
      [!currentValues?.languages.length, '请选择艺人演唱语种'],
      [!currentValues?.music_type.length, '请选择音乐类型'],
      [!currentValues?.sex, '请选择艺人性别'],
      [!brief.value, '请填写艺人介绍'],
    )
  }

  function createFieldList() {
    if (!initialData.data || !values.value) return []
    const { template, dictionaries, entry } = initialData.data
    const currentValues = { ...values.value, associated_information: starObjList.value }
    return createArtistRows(template.rows, dictionaries, currentValues, entry)
  }

  const contribution = useContribution(query, artistSaveKind, {
    pictures,
    missingFieldMessage,
    createDraft: (urls, commonFields): ArtistDraft => ({
      ...commonFields,
      starName: starName.value,
      pic: urls[0] ?? '',
      imgUrl: urls.join(','),
      brief: brief.value,
      fieldList: createFieldList(),
      fieldGroup: initialData.data?.template.groupId,
    }),
  })

  /** All names as a single object, for `ArtistNamesRow`. */
  const names = computed({
    get: () => ({
      starName: starName.value,
      artist_chinese_name: values.value?.artist_chinese_name ?? '',
      artist_english_name: values.value?.artist_english_name ?? '',
      other_translated_names: values.value?.other_translated_names ?? '',
      artist_real_name: values.value?.artist_real_name ?? '',
    }),
    set({ starName: newStarName, ...otherNames }) {
      starName.value = newStarName
      Object.assign(values.value ?? {}, otherNames)
    },
  })

  void initialData.load()
  return { initialData, names, pictures, brief, starObjList, values, contribution }
}
