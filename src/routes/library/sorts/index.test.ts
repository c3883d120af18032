import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { library_list } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

type Opened = Awaited<ReturnType<typeof openApp>>

async function tapAll({ press }: Opened, ...names: string[]) {
  for (const name of names) await press(name)
}
const selectedChips = ({ app }: Opened) => app.findAll('.page:not(.covered) .chip.on').map((it) => it.text())
const lastFilters = ({ requestsTo }: Opened) =>
  JSON.parse(requestsTo(library_list).at(-1)!.fields.selectTypeList!) as unknown

const genre = { type: 'music_type', value: dictItem('music_type', '爵士').id, isLike: 1 }
const style = { type: 'music_style', value: dictItem('music_style', '冷爵士').id, isLike: 1 }
const era = { type: 'year', value: dictItem('record_years', '2010年代').id, isLike: 1 }
const language = { type: 'languages', value: dictItem('recording_languages', '粤语').id, isLike: 1 }

test('requires two criteria, then opens the record list filtered by them', async () => {
  const page = await openApp('library/sorts/index')
  expect(page.readText()).not.toContain('其他语言')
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

test('keeps its own selection when the filters change in the record list', async () => {
  const page = await openApp('library/sorts/index')
  await tapAll(page, '爵士/Jazz', '粤语', '完成', '爵士/Jazz', '摇滚/Rock')
  goBack()
  await page.rendered()
  expect(selectedChips(page)).toEqual(['粤语', '爵士/Jazz'])
  await tapAll(page, '完成')
  expect(lastFilters(page)).toEqual([language, genre])
})

test('applies the era selected here or the year from the record list, whichever was confirmed last', async () => {
  const page = await openApp('library/sorts/index')
  await tapAll(page, '爵士/Jazz', '2010年代', '完成', '发行时间', '2021年')
  expect(lastFilters(page)).toEqual([genre, { type: 'Issue_date', value: '2021', isLike: 1 }])
  goBack()
  await page.rendered()
  await tapAll(page, '完成')
  expect(lastFilters(page)).toEqual([era, genre])
})

test('deselects a criterion on the second tap, and a style when another genre is selected', async () => {
  const page = await openApp('library/sorts/index')
  await tapAll(page, '爵士/Jazz', '冷爵士/Cool Jazz', '爵士/Jazz')
  expect(selectedChips(page)).toEqual(['冷爵士/Cool Jazz'])
  await tapAll(page, '摇滚/Rock')
  expect(selectedChips(page)).toEqual(['摇滚/Rock'])
  await tapAll(page, '重置')
  expect(selectedChips(page)).toEqual([])
  expect(page.readText()).toContain('后摇滚')
})
