import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { merchant_detail, store_statistics } from '@/types/endpoints'

vi.mock('@/kit/settings', async (importOriginal) => ({ ...(await importOriginal<object>()), fallbackStoreId: '7' }))

test('when the business figures fail to load, the page offers a retry instead of showing zeros', async () => {
  const connection = connect()
  signInUser('13800000003')
  connection.network.droppedPath = store_statistics
  const page = await openAppWith(connection, 'merchant/index')
  expect(page.readText()).not.toContain('今日营业额')
  connection.network.droppedPath = undefined
  await page.press('加载失败，点击重试')
  expect(page.readText()).toMatch(/\d\/[\d.]+\s*今日营业额/)
})

test('shows the fallback store to a user without a store', async () => {
  const connection = connect()
  signInUser('13900000001')
  connection.network.responses[merchant_detail] = { id: 7, title: '静安店' }
  const page = await openAppWith(connection, 'merchant/index')
  expect(page.readText()).toContain('静安店')
})
