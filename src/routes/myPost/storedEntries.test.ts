import { expect, test } from 'vitest'
import { toFieldMap } from '../../../server/catalogue/templates'
import { connect } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { type FieldTable, fillTemplate, parseFields } from '../../catalogue/entryCodec'
import type { Outcome } from '../../kit/http'
import { getCmsContentFieldV2, library_info, library_list } from '../../types/endpoints'
import { TemplateType } from './parts/template'
import { albumFields, createAlbumDictionaryLoader } from './release/parts/albumFields'
import { createVersionDictionaryLoader, versionFields } from './version/parts/versionFields'

async function loadFieldTable<Dictionaries, Values>(
  loadDictionaries: () => Promise<Outcome<Dictionaries>>,
  createFields: (dictionaries: Dictionaries) => FieldTable<Values>,
) {
  const response = await loadDictionaries()
  if (!response.ok) throw new Error(response.reason)
  return createFields(response.data!)
}

test.each([
  {
    kind: 'album',
    templateType: TemplateType.album,
    pid: 0,
    loadFields: () => loadFieldTable(createAlbumDictionaryLoader(), albumFields),
  },
  {
    kind: 'version',
    templateType: TemplateType.version,
    pid: -1,
    loadFields: () => loadFieldTable(createVersionDictionaryLoader(), versionFields),
  },
] as const)(
  'reads every sample $kind into its form and writes it back unchanged',
  async ({ templateType, pid, loadFields }) => {
    connect()
    const fields: FieldTable<object> = await loadFields()
    const template = await callServer('GET', getCmsContentFieldV2, { type: templateType })
    const entries = await callServer('GET', library_list, { page: 1, limit: 1000, pid })
    expect(entries.length).toBeGreaterThan(50)
    for (const { id } of entries) {
      const { fieldMap = {} } = await callServer('GET', library_info, { id })
      const filledTemplate = fillTemplate(template, fields, parseFields(fields, fieldMap), fieldMap)
      expect({ ...fieldMap, ...toFieldMap(filledTemplate) }).toEqual(fieldMap)
    }
  },
)
