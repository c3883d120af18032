import { expect, test, vi } from 'vitest'
import { connect, openApp, openAppWith } from '../../../../tests/support/app'
import { PickSource } from '@/catalogue/picks'
import { closeLayer } from '@/kit/layers'
import { goBack, openPage } from '@/kit/pages'
import type { CatalogueFilter } from '@/types/catalogue'
import { dict_list, library_list, library_suggest } from '@/types/endpoints'

const parseFilters = (text?: string) => JSON.parse(text ?? '[]') as CatalogueFilter[]

test('filters by search text, genre and language; "重置" removes all filters but keeps the search text', async () => {
  const { app, press, requestsTo, settled, readText, rendered } = await openApp('pages/library/index')
  openPage('library/list/index')
  await rendered()
  const lastQuery = () => requestsTo(library_list).at(-1)!.fields
  expect(lastQuery()).toEqual({ page: '1', limit: '10', isFailed: '1' })

  await press('音乐类型')
  await press('爵士/Jazz')
  await press('常用语种')
  expect(readText(), 'offers only specific languages').not.toContain('其他语言')
  await press('粤语')
  expect(parseFilters(lastQuery().selectTypeList).map((it) => it.type)).toEqual(['music_type', 'languages'])
  expect(readText()).toContain('夜班电车')

  await press('爵士/Jazz')
  await press('全部/Alls')
  expect(parseFilters(lastQuery().selectTypeList).map((it) => it.type)).toEqual(['languages'])

  await app.find('.page:not(.covered) [type="search"]').setValue('tram')
  await app.find('.page:not(.covered) form').trigger('submit')
  await settled()
  expect(lastQuery().search).toBe('tram')
  expect(app.findAll('.page:not(.covered) .rec')).toHaveLength(1)

  await press('筛选')
  for (const name of ['爵士/Jazz', '硬波普/Hard Bop', '民谣/Folk', '完成']) await press(name)
  expect(
    parseFilters(lastQuery().selectTypeList).map((it) => it.type),
    'selecting another genre removes the style of the previous one',
  ).toEqual(['languages', 'music_type'])

  await press('筛选')
  await press('客家话')
  await press('完成')
  expect(readText(), 'shows the selected language below the search box, although it is not a common one').toContain(
    '客家话',
  )
  await press('筛选')
  await press('重置')
  expect(lastQuery()).toEqual({ page: '1', limit: '10', isFailed: '1', search: 'tram' })
})

test("filters the operator's picks by language, and removes that filter when the user switches to the users' picks", async () => {
  const { press, requestsTo } = await openApp('library/list/index', { sugType: PickSource.operator, isEssence: 3 })
  const lastQuery = () => requestsTo(library_suggest).at(-1)!.fields
  await press('常用语种')
  await press('粤语')
  expect(lastQuery()).toMatchObject({
    sugType: String(PickSource.operator),
    isEssence: '3',
    limit: '30',
    recommendLanguage: expect.any(String),
  })
  expect(parseFilters(lastQuery().selectTypeList)).toEqual([{ type: 'Issue_date' }])
  await press('个人选送')
  expect(lastQuery()).toMatchObject({ sugType: String(PickSource.users) })
  expect(lastQuery()).not.toHaveProperty('recommendLanguage')
})

test('keeps the records of the latest filter when the response for an earlier filter arrives late', async () => {
  const server = connect()
  const { app, press, tap } = await openAppWith(server, 'library/list/index')
  const titles = () => app.findAll('.page:not(.covered) a.rec').map((it) => it.text())
  await press('音乐类型')
  let sendLateResponse: (rows: unknown[]) => void = () => {}
  server.network.responses[library_list] = new Promise((resolve) => (sendLateResponse = resolve))
  await tap('爵士/Jazz')
  delete server.network.responses[library_list]
  await tap('常用语种')
  await tap('粤语')
  await vi.waitUntil(() => titles()[0]?.includes('夜班电车'))
  const previousTitles = titles()
  sendLateResponse([])
  await server.settled()
  expect(titles()).toEqual(previousTitles)
})

test('the home tab and the record list share their filters, and the home tab shows the active ones', async () => {
  const { app, rendered, requestsTo, press } = await openApp('pages/home/index')
  const lastFilterTypes = () =>
    parseFilters(requestsTo(library_suggest).at(-1)!.fields.selectTypeList).map((it) => it.type)
  const selectedLanguages = () => app.findAll('.page:not(.covered) .langs .on').map((it) => it.text())
  await press('粤语')
  await press('更多')
  expect(lastFilterTypes()).toEqual(['Issue_date', 'languages'])

  await press('筛选')
  await press('民谣/Folk')
  // Closes the filter sheet without applying its changes.
  closeLayer()
  await press('音乐类型')
  await press('爵士/Jazz')
  expect(lastFilterTypes()).toEqual(['Issue_date', 'languages', 'music_type'])
  await press('粤语')
  await press('全部/Alls')
  await press('发行时间')
  await press('2019年')
  goBack()
  await rendered()
  expect([lastFilterTypes(), selectedLanguages()]).toEqual([['music_type', 'Issue_date'], []])
  await press('清除爵士/Jazz')
  expect([lastFilterTypes(), selectedLanguages()]).toEqual([['Issue_date'], []])
  // "全部/All" sends a language filter without a value, which has no effect.
  await press('全部/All')
  expect([lastFilterTypes(), selectedLanguages()]).toEqual([['Issue_date', 'languages'], ['全部/All']])

  await press('粤语')
  await press('官方选送')
  await press('更多')
  expect(requestsTo(library_suggest).at(-1)!.fields).toMatchObject({
    sugType: String(PickSource.operator),
    selectTypeList: '[{"type":"Issue_date"}]',
  })
})

test("keeps the previous filter if the new one's records fail to load, and retries loading genres on tap", async () => {
  const server = connect()
  server.network.responses[dict_list] = new Response('', { status: 500 })
  const { press, readText, app } = await openAppWith(server, 'library/list/index')
  const firstRecord = () => app.find('.page:not(.covered) .rec').text()
  const previousRecord = firstRecord()
  delete server.network.responses[dict_list]
  await press('音乐类型')
  server.network.isDown = true
  await press('爵士/Jazz')
  expect([readText().includes('爵士/Jazz常用语种'), firstRecord()]).toEqual([false, previousRecord])

  server.network.isDown = false
  await press('音乐类型')
  await press('爵士/Jazz')
  expect(readText()).toContain('爵士/Jazz常用语种')
  expect(firstRecord()).not.toBe(previousRecord)
})
