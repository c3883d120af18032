import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { singer_list } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

const regionFilter = (...names: string[]) => ({
  type: 'region',
  value: names.map((name) => dictItem('nationality', name).id),
  isMultiple: 1,
})
const sexFilter = (name: string) => ({ type: 'sex', value: dictItem('sex', name).id, isLike: 1 })

async function openArtistList() {
  const page = await openApp('library/artist/index')
  const { app, press, requestsTo } = page
  return {
    ...page,
    pressAll: async (...names: string[]) => {
      for (const name of names) await press(name)
    },
    /** The filters in each request for the list. */
    sentFilters: () => requestsTo(singer_list).map(({ fields }) => JSON.parse(fields.selectTypeList ?? '[]')),
    selectedChips: () => app.findAll('.van-popup:not([style*="none"]) [aria-pressed="true"]').map((it) => it.text()),
  }
}

test('filters artists by up to three regions, and keeps these filters when the user cancels the sheet', async () => {
  const { pressAll, sentFilters, selectedChips, readText } = await openArtistList()
  await pressAll('活动地区/国家', '全部/Alls', '日本', '韩国', '美国', '英国', '完成')
  expect(toast.value?.message).toBe('最多可选择3个')
  expect(sentFilters()).toEqual([[]])

  await pressAll('英国', '完成')
  expect(sentFilters().at(-1)).toEqual([regionFilter('日本', '韩国', '美国')])
  expect(readText()).toContain('日本、韩国、美国')
  expect(readText()).not.toContain('林雾')

  await pressAll('日本、韩国、美国', '日本', '法国', '取消', '日本、韩国、美国')
  expect(selectedChips()).toEqual(['日本', '韩国', '美国'])
  expect(sentFilters()).toHaveLength(2)

  await pressAll('全部/Alls', '完成')
  expect(sentFilters().at(-1)).toEqual([])
  expect(selectedChips()).toEqual([])
})

test('applies the filters of the sheet together, or none of them if more than three regions are selected', async () => {
  const { pressAll, sentFilters, selectedChips } = await openArtistList()
  await pressAll('性别', '女', '筛选', '组合', '日本', '韩国', '美国', '英国', '完成')
  expect(toast.value?.message).toBe('活动地区/国家最多可选择3个')
  expect(sentFilters()).toEqual([[], [sexFilter('女')]])

  await pressAll('日本', '韩国', '美国', '普通话', '完成')
  expect(sentFilters().at(-1)).toEqual([
    sexFilter('组合'),
    regionFilter('英国'),
    { type: 'languages', value: dictItem('recording_languages', '普通话').id, isLike: 1 },
  ])

  await pressAll('筛选', '重置')
  expect(selectedChips()).toEqual(['全部/Alls', '全部/Alls', '全部/Alls'])
  await pressAll('完成')
  expect(sentFilters().slice(-2)).toEqual([[], []])
})
