import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import { api_lakala_bank } from '@/types/endpoints'

test('a failed bank search removes the previous results and offers a retry', async () => {
  const { open, app, network, text, press, rendered } = await openForm({ cardIds: ['330000', '330100'] })
  const bank = (name: string) => [{ branchBankNo: name, branchBankName: name, clearNo: name }]
  network.responses[api_lakala_bank] = bank('杭州分行')
  await open('supplier/pickerList/index', { isBank: 1 })
  expect(text()).toContain('杭州分行')

  network.isDown = true
  await app.find('.page:not(.covered) [type="search"]').setValue('余杭')
  await rendered()
  expect(text()).not.toContain('杭州分行')
  network.isDown = false
  network.responses[api_lakala_bank] = bank('余杭支行')
  await press('重试')
  expect(text()).toContain('余杭支行')
})
