import { expect, test } from 'vitest'
import { connect } from '../../../../../tests/support/app'
import { callServer } from '../../../../../tests/support/server'
import { parseFields } from '../../../../catalogue/entryCodec'
import { singer_info, singer_list } from '../../../../types/endpoints'
import { fetchArtistTemplate } from '../../parts/template'
import { artistFields, createArtistRows, createArtistDictionaryLoader } from './artistFields'

async function loadFormData() {
  connect()
  const [template, dictionaries] = await Promise.all([fetchArtistTemplate(), createArtistDictionaryLoader()()])
  if (!template.ok || !dictionaries.ok) throw new Error('the form data failed to load')
  return { template: template.data!.rows, dictionaries: dictionaries.data! }
}

test('reads every sample artist into the form and writes it back unchanged', async () => {
  const { template, dictionaries } = await loadFormData()
  const artists = await callServer('GET', singer_list, { page: 1, limit: 1000 })
  expect(artists.length).toBeGreaterThan(20)
  for (const { id } of artists) {
    const entry = await callServer('GET', singer_info, { id })
    const values = parseFields(artistFields(dictionaries), entry.fieldMap)
    expect(createArtistRows(template, dictionaries, values, entry)).toEqual(entry.fieldList)
  }
})

test('sends the unchanged fields of an artist before the changed ones, and a cleared name as an empty text', async () => {
  const { template, dictionaries } = await loadFormData()
  const storedRow = (fieldKey: string, fieldValue: string) => ({
    fieldKey,
    fieldValue,
    fieldName: '',
    fieldType: '',
    type: 1,
  })
  const fieldMap = { artist_real_name: '林舞', social_media: '[{"value0":3,"value1":"@lin"}]', nationality: '{"id":1}' }
  const fieldList = Object.entries(fieldMap).map(([key, value]) => storedRow(key, value))
  const values = parseFields(artistFields(dictionaries), fieldMap)
  values.artist_real_name = ''
  // The icon (`value2`) isn't saved.
  values.social_media.push({ value0: 4, value1: 'lin', value2: '/icon.svg' })
  expect(createArtistRows(template, dictionaries, values, { fieldMap, fieldList })).toEqual([
    storedRow('nationality', '{"id":1}'),
    expect.objectContaining({ fieldKey: 'artist_real_name', fieldName: '艺人法定名称或本名', fieldValue: '' }),
    expect.objectContaining({
      fieldKey: 'social_media',
      fieldValue: [
        { value0: 3, value1: '@lin' },
        { value0: 4, value1: 'lin' },
      ],
    }),
  ])
})

test('sends only the filled-in fields of a new artist', async () => {
  const { template, dictionaries } = await loadFormData()
  const values = parseFields(artistFields(dictionaries))
  values.sex = dictionaries.sex[0]
  const { id, dictName, dictValue } = dictionaries.sex[0]!
  expect(createArtistRows(template, dictionaries, values, null)).toMatchObject([
    { fieldKey: 'sex', fieldValue: JSON.stringify({ dictName, dictValue, id }) },
  ])
})
