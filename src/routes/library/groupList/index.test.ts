import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'

test('a link alone, without the page of the artist below, shows an empty list and asks for nothing', async () => {
  const { text, sent } = await openApp('library/groupList/index', { id: 501 })
  expect(text()).toContain('暂无数据')
  expect(sent.filter(({ path }) => path.includes('singer'))).toEqual([])
})
