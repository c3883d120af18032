import { expect, test } from 'vitest'
import { library_list } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

test('reloads the list on each filter change, and "全部/Alls" removes the filter', async () => {
  const { press, requestsTo } = await openApp('library/versionList/index', { id: 1 })
  const lastQuery = () => requestsTo(library_list).at(-1)!.fields
  const lastFilters = () => JSON.parse(lastQuery().selectTypeList!)
  expect(lastQuery()).toMatchObject({ pid: '1', page: '1', limit: '20', isFailed: '1', orderField: 'Issue_date' })
  expect(lastFilters()).toEqual([{ type: 'Issue_date' }])

  await press('版本属性')
  await press('CD唱片')
  const cdFilter = { type: 'album_properties', value: dictItem('album_properties', 'CD唱片').id }
  expect(lastFilters()).toEqual([{ type: 'Issue_date' }, cdFilter])
  await press('发行国家/地区')
  await press('中国大陆')
  expect(lastFilters()).toEqual([
    { type: 'Issue_date' },
    cdFilter,
    { type: 'Issuing_country', value: dictItem('nationality', '中国大陆').id },
  ])
  await press('CD唱片')
  await press('全部/Alls')
  expect(lastFilters()).toHaveLength(2)
})
