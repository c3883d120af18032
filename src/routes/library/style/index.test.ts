import { expect, test } from 'vitest'
import { goBack } from '@/kit/pages'
import { library_list } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

const jazz = dictItem('music_type', '爵士')
const coolJazz = dictItem('music_style', '冷爵士')

test('a tap on a style lists its records, whatever filters the user has set in the record list before', async () => {
  const page = await openApp('library/style/index')
  const lastFilters = () => JSON.parse(page.requestsTo(library_list).at(-1)!.fields.selectTypeList!) as unknown
  await page.press('爵士/Jazz')
  await page.press('冷爵士Cool Jazz')
  expect(lastFilters()).toEqual([
    { type: 'music_type', value: jazz.id },
    { type: 'music_style', value: coolJazz.id },
  ])

  // In the record list, replaces the genre.
  await page.press('爵士/Jazz')
  await page.press('摇滚/Rock')
  goBack()
  await page.rendered()
  await page.press('全部All')
  expect(lastFilters()).toEqual([{ type: 'music_type', value: jazz.id }])
})
