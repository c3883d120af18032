import { expect, test } from 'vitest'
import { library_hotSale } from '@/types/endpoints'
import { dictItem } from '../../../../server/catalogue/dictionaries'
import { openApp } from '../../../../tests/support/app'

test('requests the best sellers of one format and one language: the first of each until the user selects another', async () => {
  const { press, requestsTo, readText } = await openApp('library/hot/index')
  await press('日语')
  await press('CD唱片')
  const [lp, cd] = ['黑胶唱片LP', 'CD唱片'].map((name) => String(dictItem('album_properties', name).id))
  const [mandarin, japanese] = ['普通话', '日语'].map((name) => String(dictItem('recording_languages', name).id))
  const queries = requestsTo(library_hotSale).map(({ fields }) => [
    fields.languages,
    fields.albumProperties,
    fields.page,
  ])
  expect(queries).toEqual([
    [mandarin, lp, '1'],
    [japanese, lp, '1'],
    [japanese, cd, '1'],
  ])
  expect(readText()).toMatch(/已售\d+张/)
})
