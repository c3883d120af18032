import { expect, test } from 'vitest'
import { openApp } from '../../tests/support/app'

test('x', async () => {
  const { text } = await openApp('pages/home/index')
  expect(text()).toContain('home')
})
