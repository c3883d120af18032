import { expect, test } from 'vitest'
import { connect, show, signedIn } from '../../../tests/support/app'
import { store_statistics } from '@/types/endpoints'

test('a turnover that could not be had is not told as none, and can be asked for again', async () => {
  const line = connect()
  signedIn('13800000003')
  line.line.lost = store_statistics
  const page = await show(line, 'merchant/index')
  expect(page.text()).not.toContain('今日营业额')
  line.line.lost = undefined
  await page.press('加载失败，点击重试')
  expect(page.text()).toMatch(/\d\/[\d.]+\s*今日营业额/)
})
