import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'

test('if opened by a link, tells the user to open the list from the artist page, and requests no artist', async () => {
  const { readText, sentRequests } = await openApp('library/groupList/index', { id: 501 })
  expect(readText()).toContain('请从艺术家详情查看')
  expect(sentRequests.filter(({ path }) => path.includes('singer'))).toEqual([])
})
