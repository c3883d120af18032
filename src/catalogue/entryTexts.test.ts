import { expect, test, vi } from 'vitest'
import { musicTypeText, recordingLanguagesText, regionText, versionInfoText, versionInfoTexts } from './entryTexts'

const pop = { id: 1, dictName: '流行', remark: 'Pop' }
const folk = { id: 2, dictName: '民谣' }

test.each([
  ['genres with their English names', musicTypeText, [pop, folk], '流行/Pop、民谣'],
  ['a single genre', musicTypeText, pop, '流行'],
  [
    'languages, skipping those without a name',
    recordingLanguagesText,
    [pop, { id: 3, dictName: '' }, folk],
    '流行、民谣',
  ],
  ['a single language outside a list, which is ignored', recordingLanguagesText, pop, ''],
  ['regions', regionText, [pop, folk], '流行、民谣'],
  ['a single region', regionText, pop, '流行'],
])('formats dictionary items and passes the text to the callback: %s', (_, format, stored, expected) => {
  const callback = vi.fn<(text: string) => void>()
  expect(format(JSON.stringify(stored), callback)).toBe(expected)
  expect(callback).toHaveBeenCalledWith(expected)
})

test.each(['', undefined, '流行', 'null'])(
  "returns an empty string for %j, which isn't the JSON text of a dictionary item or a list",
  (stored) => {
    for (const format of [musicTypeText, recordingLanguagesText, regionText]) expect(format(stored)).toBe('')
  },
)

const popAndFolk = JSON.stringify([pop, folk])
test.each([
  [
    'only fields that have a value',
    { Issue_date: '2001-02-03', record_color: '红/Red、蓝/Blue', catalog_code: 'VN-1' },
    '2001/02/03 - Red、Blue - VN-1',
  ],
  [
    'all fields in display order',
    {
      ISBN_code: '978',
      catalog_code: 'VN-1',
      record_weight: '180g',
      record_color: '黑',
      record_library_label: popAndFolk,
      album_properties: popAndFolk,
      Issuing_country: popAndFolk,
      Issue_date: '2001',
    },
    '2001 - 流行、民谣 - 流行、民谣 - Pop - 黑 - 180g - VN-1 - 978',
  ],
  [
    'an empty text in place of a malformed country',
    { Issue_date: '2001', Issuing_country: '中国', catalog_code: 'VN-1' },
    '2001 -  - VN-1',
  ],
])('formats a version in one line: %s', (_, fieldMap, expected) => {
  expect(versionInfoText({ fieldMap })).toBe(expected)
})

test('the text of a version in the record picker starts with its name and shows its colours as stored', () => {
  const fieldMap = { Issue_date: '2001-02', Issuing_country: JSON.stringify(pop), record_color: '红/Red' }
  expect(versionInfoTexts({ name: '首版', fieldMap })).toBe('首版 - 2001/02 - 流行 - 红/Red')
})

test("doesn't call the callback for an entry without fields", () => {
  const callback = vi.fn<(text: string) => void>()
  expect([versionInfoText({}, callback), versionInfoTexts({}, callback)]).toEqual(['', ''])
  expect(callback).not.toHaveBeenCalled()
})
