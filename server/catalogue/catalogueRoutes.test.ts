import { beforeEach, expect, test } from 'vitest'
import type { UntypedFields } from '../../src/types/endpoint'
import type { CatalogueFilter, RecordEntry, RecordField, StarRef } from '../../src/types/catalogue'
import {
  library_all,
  library_hotSale,
  library_list,
  library_suggest,
  recordLibrary_dataProMsg,
  recordLibrary_versionPrice,
  singer_info,
  singer_list,
} from '../../src/types/endpoints'
import { PickSource } from '../../src/catalogue/picks'
import { connect } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { dictItem } from './dictionaries'

let server: ReturnType<typeof connect>['server']
beforeEach(() => ({ server } = connect()))

const fetchAll = (fields?: UntypedFields) => callServer('GET', library_all, fields)
/** Returns versions of all albums. Without `pid`, the list contains albums. */
const ALL_VERSIONS = { pid: -1 }
const titles = (entries: RecordEntry[]) => entries.map(({ title }) => title)
const filters = (...entries: CatalogueFilter[]) => ({ selectTypeList: JSON.stringify(entries) })
const hasItem = (field: RecordField, name: string) => (entry: RecordEntry) =>
  entry.fieldMap![field]!.includes(`"${name}"`)
const artistNames = ({ star }: RecordEntry) => (JSON.parse(star) as StarRef[]).map(({ starName }) => starName)

const folkId = dictItem('music_type', '民谣').id
const seventiesId = dictItem('record_years', '1970年代').id
const japanId = dictItem('nationality', '日本').id
const franceId = dictItem('nationality', '法国').id

test.each<[string, UntypedFields, (entry: RecordEntry) => boolean]>([
  ['a genre', filters({ type: 'music_type', value: folkId }), hasItem('music_type', '民谣')],
  [
    'an era, whose id must match exactly even with `isLike`',
    filters({ type: 'year', value: seventiesId, isLike: 1 }),
    hasItem('year', '1970年代'),
  ],
  [
    'the start of the release date',
    filters({ type: 'Issue_date', value: '2019', isLike: 1 }),
    ({ yearIssue }) => yearIssue === '2019',
  ],
  [
    'any of several countries, ignoring a filter without a value',
    filters({ type: 'Issue_date' }, { type: 'region', value: [japanId, franceId], isMultiple: 1 }),
    ({ fieldMap }) => /日本|法国/.test(fieldMap!.region!),
  ],
  [
    'a word in the title, ignoring case',
    { search: 'KITCHEN' },
    ({ title, fieldMap }) => /kitchen/i.test(title + fieldMap!.englishName),
  ],
  ["the artist's Chinese name", { search: '水泽日和' }, (entry) => artistNames(entry).includes('水沢ひより')],
  ['the release year', { yearIssue: '2021' }, ({ yearIssue }) => yearIssue === '2021'],
])('filters albums by %s', async (_, fields, isExpected) => {
  const expected = titles((await fetchAll()).filter(isExpected))
  expect(expected.length).toBeGreaterThan(0)
  expect(titles(await fetchAll(fields))).toEqual(expected)
})

test('finds an artist with a slash in the name, and filters albums by an artist id, an array of ids or its JSON text', async () => {
  const [duo] = await callServer('GET', singer_list, { search: 'vale/marrow' })
  const results = await Promise.all(
    [duo!.id, [duo!.id], JSON.stringify([String(duo!.id)])].map((starId) => fetchAll({ starId })),
  )
  for (const entries of results) expect(titles(entries)).toEqual(['R&B', 'Slow Elevator', '//'])
})

test("returns an artist's social media accounts with the icon of their platform", async () => {
  const sampleArtistId = 501
  const { fieldMap } = await callServer('GET', singer_info, { id: sampleArtistId })
  const accounts = JSON.parse(fieldMap!.social_media!) as { value0: number; value2: string }[]
  expect(accounts.length).toBeGreaterThan(0)
  for (const { value0: platformId, value2: iconUrl } of accounts)
    expect(iconUrl).toBe(`/pictures/medium/${platformId}.svg`)
})

test('returns albums by default, versions with `pid`, and both with `nullPid`', async () => {
  const [albums, versions, both] = await Promise.all([fetchAll(), fetchAll(ALL_VERSIONS), fetchAll({ nullPid: 1 })])
  expect(albums.every(({ pid }) => pid === 0) && versions.every(({ pid }) => pid > 0)).toBe(true)
  expect(both).toHaveLength(albums.length + versions.length)
  const albumId = 1
  expect(await fetchAll({ pid: albumId })).toEqual(versions.filter(({ pid }) => pid === albumId))
})

test('pagination returns every entry once, in order, and ends with a shorter page', async () => {
  const everything = titles(await fetchAll({ orderField: 'Issue_date' }))
  const pages: RecordEntry[][] = []
  do pages.push(await callServer('GET', library_list, { page: pages.length + 1, limit: 10, orderField: 'Issue_date' }))
  while (pages.at(-1)!.length === 10)
  expect(titles(pages.flat())).toEqual(everything)
})

test("filters the operator's recommendations by `recommendLanguage`, and those of users by `selectTypeList`", async () => {
  const language = '日语'
  const recommendLanguage = dictItem('language_other', language).id
  const byOperator = await callServer('GET', library_suggest, {
    sugType: PickSource.operator,
    limit: 30,
    recommendLanguage,
  })
  const filter = filters({ type: 'languages', value: dictItem('recording_languages', language).id })
  const byUsers = await callServer('GET', library_suggest, { sugType: PickSource.users, limit: 30, ...filter })
  for (const { list = [] } of [byOperator, byUsers]) {
    expect(list.length).toBeGreaterThan(0)
    expect(list.every(({ fieldMap }) => fieldMap!.languages!.includes(language))).toBe(true)
  }
})

test('counts the sold copies of a best seller in one format, and calculates the price range from the same sales', async () => {
  const vinylId = dictItem('album_properties', '黑胶唱片LP').id
  const mandarinId = dictItem('recording_languages', '普通话').id
  const { list = [] } = await callServer('GET', library_hotSale, {
    limit: 15,
    languages: mandarinId,
    albumProperties: vinylId,
  })
  const versions = await fetchAll({ pid: list[0]!.id, ...filters({ type: 'album_properties', value: vinylId }) })
  const sales = await Promise.all(versions.map(({ id }) => callServer('GET', recordLibrary_dataProMsg, { id })))
  expect(list[0]!.soldNum).toBe(sales.flat().length)

  const soldVersionIndex = sales.findIndex(({ length }) => length > 0)
  const prices = sales[soldVersionIndex]!.map(({ price }) => price)
  expect(await callServer('GET', recordLibrary_versionPrice, { id: versions[soldVersionIndex]!.id })).toMatchObject({
    minMoney: Math.min(...prices),
    maxMoney: Math.max(...prices),
  })
})

test('serves the pictures of all catalogue entries, and returns 404 for the cover of an unknown record', async () => {
  const [albums, versions, artists] = await Promise.all([
    fetchAll(),
    fetchAll(ALL_VERSIONS),
    callServer('GET', singer_list, { limit: 100 }),
  ])
  const urls = [...albums, ...versions].map(({ url }) => url).concat(artists.map(({ imgUrl }) => imgUrl))
  const pictures = new Set(urls.flatMap((text) => text.split(',')).filter(Boolean))
  const missingUrls: string[] = []
  const thumbnailQuery = '?x-oss-process=style/w160'
  for (const picture of pictures) if (!(await server.request(picture + thumbnailQuery)).ok) missingUrls.push(picture)
  expect(missingUrls).toEqual([])
  expect((await server.request('/pictures/sleeve/99999.svg')).status).toBe(404)
})
