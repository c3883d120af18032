import { expect, test } from 'vitest'
import { valuesOf } from '../../../server/catalogue/templates'
import { connect } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { type FieldTable, fillTemplate, parseFields } from '../../catalogue/entryCodec'
import type { Outcome } from '../../kit/http'
import { getCmsContentFieldV2, library_info, library_list } from '../../types/endpoints'
import { albumFields, fetchAlbumDictionaries } from './release/parts/albumFields'
import { fetchVersionDictionaries, versionFields } from './version/parts/versionFields'

async function fieldsWith<Dictionaries, Values>(
  ask: () => Promise<Outcome<Dictionaries>>,
  fieldsOf: (dictionaries: Dictionaries) => FieldTable<Values>,
) {
  const asked = await ask()
  if (!asked.ok) throw new Error(asked.reason)
  return fieldsOf(asked.data!)
}

test.each([
  ['album', 2, 0, () => fieldsWith(fetchAlbumDictionaries(), albumFields)],
  ['version', 3, -1, () => fieldsWith(fetchVersionDictionaries(), versionFields)],
] as const)('reads every sample %s into its form and writes it back unchanged', async (_, type, pid, known) => {
  connect()
  const fields: FieldTable<object> = await known()
  const template = await callServer('GET', getCmsContentFieldV2, { type })
  const entries = await callServer('GET', library_list, { page: 1, limit: 1000, pid })
  expect(entries.length).toBeGreaterThan(50)
  for (const { id } of entries) {
    const { fieldMap = {} } = await callServer('GET', library_info, { id })
    const rows = fillTemplate(template, fields, parseFields(fields, fieldMap), fieldMap)
    expect({ ...fieldMap, ...valuesOf(rows) }).toEqual(fieldMap)
  }
})
