import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { library_list } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

type OpenedApp = Awaited<ReturnType<typeof openApp>>

async function tapAll({ press }: OpenedApp, ...names: string[]) {
  for (const name of names) await press(name)
}
const selectedChips = ({ app }: OpenedApp) => app.findAll('.page:not(.covered) .chip.on').map((it) => it.text())
const lastFilters = ({ requestsTo }: OpenedApp) =>
  JSON.parse(requestsTo(library_list).at(-1)!.fields.selectTypeList!) as unknown

const genre = { type: 'music_type', value: dictItem('music_type', '爵士').id, isLike: 1 }
const style = { type: 'music_style', value: dictItem('music_style', '冷爵士').id, isLike: 1 }
const era = { type: 'year', value: dictItem('record_years', '2010年代').id, isLike: 1 }
const language = { type: 'languages', value: dictItem('recording_languages', '粤语').id, isLike: 1 }

test('requires two criteria, then opens the record list filtered by them', async () => {
  const page = await openApp('library/sorts/index')
  expect(page.readText(), 'offers no catch-all item for other languages').not.toContain('其他语言')
  await tapAll(page, '爵士/Jazz', '完成')
  expect(toast.value?.message).toBe('需选择其中两个类型才可搜索')
  expect(page.requestsTo(library_list)).toEqual([])

  await tapAll(page, '冷爵士/Cool Jazz', '完成')
  expect(activePage.value?.route).toBe('library/list/index')
  expect(lastFilters(page)).toEqual([genre, style])
  expect(page.app.findAll('.page:not(.covered) .filter-button.on').map((it) => it.text())).toEqual([
    '爵士/Jazz',
    '筛选',
  ])
})

test('keeps the selected criteria when the user changes the filters in the record list', async () => {
  const page = await openApp('library/sorts/index')
  await tapAll(page, '爵士/Jazz', '粤语', '完成')
  // In the record list, replaces one genre by another.
  await tapAll(page, '爵士/Jazz', '摇滚/Rock')
  goBack()
  await page.rendered()
  expect(selectedChips(page)).toEqual(['粤语', '爵士/Jazz'])
  await tapAll(page, '完成')
  expect(lastFilters(page)).toEqual([language, genre])
})

test('the era selected on the page and the year selected in the record list replace each other', async () => {
  const page = await openApp('library/sorts/index')
  await tapAll(page, '爵士/Jazz', '2010年代', '完成')
  await tapAll(page, '发行时间', '2021年')
  expect(lastFilters(page)).toEqual([genre, { type: 'Issue_date', value: '2021', isLike: 1 }])
  goBack()
  await page.rendered()
  await tapAll(page, '完成')
  expect(lastFilters(page)).toEqual([era, genre])
})

test('deselects a genre on the second tap, its style when another genre is selected, and everything with "重置"', async () => {
  const page = await openApp('library/sorts/index')
  await tapAll(page, '爵士/Jazz', '冷爵士/Cool Jazz', '爵士/Jazz')
  expect(selectedChips(page)).toEqual(['冷爵士/Cool Jazz'])
  await tapAll(page, '摇滚/Rock')
  expect(selectedChips(page)).toEqual(['摇滚/Rock'])
  await tapAll(page, '重置')
  expect(selectedChips(page)).toEqual([])
  expect(page.readText(), 'still offers the styles of the last genre').toContain('后摇滚')
})
