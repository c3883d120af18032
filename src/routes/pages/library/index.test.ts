import { expect, test } from 'vitest'
import { connect, openApp, openAppWith } from '../../../../tests/support/app'
import { activePage, goBack, registerPage, openPage, switchTab } from '@/kit/pages'
import { library_list, singer_list } from '@/types/endpoints'

const PAGE = 'pages/library/index'

test('artists and records show a second name, preferably the English one', async () => {
  const connection = connect()
  const artist = (id: number, starName: string, fieldMap: object) => ({ id, starName, pic: '', fieldMap })
  const record = (id: number, title: string, fieldMap: object) => ({ id, pid: 0, title, pic: '', fieldMap })
  connection.network.responses[singer_list] = [
    artist(1, '林雾', { artist_english_name: 'Lin Wu', artist_chinese_name: '林小雾' }),
    artist(2, 'Éva', { artist_chinese_name: '伊娃' }),
  ]
  connection.network.responses[library_list] = [
    record(1, 'Nuit', { englishName: 'Night', chineseName: '夜' }),
    record(2, 'Jour', { chineseName: '日' }),
    record(3, '无题', {}),
  ]
  const { app } = await openAppWith(connection, PAGE)
  expect(app.findAll('.artist').map((it) => it.text())).toEqual(['林雾Lin Wu', 'Éva伊娃'])
  expect(app.findAll('.tile').map((it) => it.text())).toEqual(['NuitNight', 'Jour日', '无题'])
  expect(app.find('.tile img').attributes('src')).toContain('vesko/default.png')
})

test('the search opens the list of records or artists; the selected type is kept when switching tabs', async () => {
  registerPage('library/artist/index', { render: () => null })
  const page = await openApp(PAGE)
  await page.press('搜索')
  expect(activePage.value?.route).toBe('library/list/index')
  expect(page.requestsTo(library_list).at(-1)!.fields).toEqual({ page: '1', limit: '10', isFailed: '1' })
  goBack()
  await page.rendered()

  for (const name of ['唱片', '艺术家']) await page.press(name)
  switchTab('pages/home/index')
  await page.rendered()
  switchTab(PAGE)
  await page.rendered()
  expect(page.app.findAll('.page:not(.covered) .filters button').map((it) => it.text())).toEqual(['艺术家', '搜索'])
  await page.press('搜索')
  expect(activePage.value?.route).toBe('library/artist/index')
})

test('reloads the artists and records when the user returns, and keeps the old ones if that fails', async () => {
  const page = await openApp(PAGE)
  const initialText = page.readText()
  page.network.isDown = true
  openPage('pages/about/about')
  await page.rendered()
  goBack()
  await page.rendered()
  expect([page.requestsTo(singer_list).length, page.requestsTo(library_list).length]).toEqual([2, 2])
  expect(page.readText()).toBe(initialText)
})
