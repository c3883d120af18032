import { expect, test } from 'vitest'
import { activePage } from '@/kit/pages'
import { library_list } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

const ARTIST_ID = 501

test("filters an artist's records by year, genre and category", async () => {
  const { press, requestsTo } = await openApp('library/officialList/index', { id: ARTIST_ID })
  const lastQuery = () => requestsTo(library_list).at(-1)!.fields
  const lastFilters = () => JSON.parse(lastQuery().selectTypeList!)
  const titles = () => (activePage.value!.exposed!.pageList as { title: string }[]).map((it) => it.title)
  expect(lastQuery()).toEqual({
    page: '1',
    limit: '10',
    isFailed: '1',
    orderField: 'Issue_date',
    starId: `["${ARTIST_ID}"]`,
    selectTypeList: '[{"type":"Issue_date"}]',
  })
  expect(titles()).toEqual(['未寄出的夏天', '潮汐邮局', '山间小站'])

  await press('发行时间')
  await press('2019年')
  expect(lastFilters()).toEqual([{ type: 'Issue_date', value: '2019', isLike: 1 }])
  expect(titles()).toEqual(['山间小站'])

  await press('发行属性')
  await press('专辑')
  await press('清除发行时间')
  const album = { type: 'record_category', value: dictItem('record_category', '专辑').id }
  expect(lastFilters()).toEqual([album, { type: 'Issue_date' }])

  await press('音乐类型')
  await press('摇滚/Rock')
  expect(titles()).toEqual([])
  await press('摇滚/Rock')
  await press('全部/Alls')
  expect(lastFilters()).toEqual([album, { type: 'Issue_date' }])
})
