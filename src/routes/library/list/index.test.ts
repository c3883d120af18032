import { expect, test, vi } from 'vitest'
import { connect, openApp, show } from '../../../../tests/support/app'
import { openPage } from '@/kit/pages'
import type { FilterEntry } from '@/types/catalogue'

const PAGE = '/api/v3/recordLibrary/page'
const SUGGEST = '/api/v3/recordLibrary/suggest'
const filters = (text?: string) => JSON.parse(text ?? '[]') as FilterEntry[]

test('search, genre and language narrow the list; "重置" sends no filter at all', async () => {
  const { app, press, sentTo, settled, text, drawn } = await openApp('pages/library/index')
  openPage('library/list/index')
  await drawn()
  const last = () => sentTo(PAGE).at(-1)!.fields
  expect(last()).toEqual({ page: '1', limit: '10', isFailed: '1' })

  await press('音乐类型')
  await press('爵士/Jazz')
  await press('常用语种')
  expect(text()).not.toContain('其他语言')
  await press('粤语')
  expect(filters(last().selectTypeList).map((it) => it.type)).toEqual(['music_type', 'languages'])
  expect(text()).toContain('夜班电车')

  await press('爵士/Jazz')
  await press('全部/Alls')
  expect(filters(last().selectTypeList).map((it) => it.type)).toEqual(['languages'])

  await app.find('.page:not(.covered) [type="search"]').setValue('tram')
  await app.find('.page:not(.covered) form').trigger('submit')
  await settled()
  expect(last().search).toBe('tram')
  expect(app.findAll('.page:not(.covered) .rec')).toHaveLength(1)

  await press('筛选')
  await press('重置')
  expect(last()).toEqual({ page: '1', limit: '10', isFailed: '1', search: 'tram' })
})

test('official picks are filtered by a language of their own, the kinds by what each brings', async () => {
  const { press, sentTo } = await openApp('library/list/index', { sugType: 2, isEssence: 3, languageId: '' })
  const last = () => sentTo(SUGGEST).at(-1)!.fields
  await press('常用语种')
  await press('粤语')
  expect(last()).toMatchObject({ sugType: '2', isEssence: '3', limit: '30', recommendLanguage: expect.any(String) })
  expect(filters(last().selectTypeList)).toEqual([{ type: 'Issue_date' }])
  await press('个人选送')
  expect(last()).toMatchObject({ sugType: '1' })
  expect(last()).not.toHaveProperty('recommendLanguage')
})

test('an answer that the user has outrun does not replace the newer one', async () => {
  const line = connect()
  const { app, press, tap } = await show(line, 'library/list/index')
  const titles = () => app.findAll('.page:not(.covered) a.rec').map((it) => it.text())
  await press('音乐类型')
  let answerLate: (rows: unknown[]) => void = () => {}
  line.line.answers[PAGE] = new Promise((resolve) => (answerLate = resolve))
  await tap('爵士/Jazz')
  delete line.line.answers[PAGE]
  await tap('常用语种')
  await tap('粤语')
  await vi.waitUntil(() => titles()[0]?.includes('夜班电车'))
  const found = titles()
  answerLate([])
  await line.settled()
  expect(titles()).toEqual(found)
})

test('it works on the filters of the page below', async () => {
  const { drawn, sentTo, press } = await openApp('pages/home/index')
  await press('粤语')
  openPage('library/list/index', { isEssence: 3, languageId: '', sugType: 1 })
  await drawn()
  expect(filters(sentTo(SUGGEST).at(-1)!.fields.selectTypeList)).toEqual(
    filters(sentTo(SUGGEST).at(-2)!.fields.selectTypeList),
  )
})
