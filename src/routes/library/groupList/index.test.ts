import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'

test('a link alone, without the page of the artist below, says where the groups are to be seen, and asks for nothing', async () => {
  const { text, sent } = await openApp('library/groupList/index', { id: 501 })
  expect(text()).toContain('请从艺术家详情查看')
  expect(sent.filter(({ path }) => path.includes('singer'))).toEqual([])
})
