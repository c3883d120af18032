import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'

test('opened by a direct link, shows where to find the groups and sends no request', async () => {
  const { readText, sentRequests } = await openApp('library/groupList/index', { id: 501 })
  expect(readText()).toContain('请从艺术家详情查看')
  expect(sentRequests.filter(({ path }) => path.includes('singer'))).toEqual([])
})
