import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import { api_lakala_bank } from '@/types/endpoints'

test('a failed bank search removes the previous results and offers a retry', async () => {
  const { openPicker, app, network, readText, press, rendered } = await openForm({ cardIds: ['330000', '330100'] })
  const branchList = (name: string) => [{ branchBankNo: name, branchBankName: name, clearNo: name }]
  network.responses[api_lakala_bank] = branchList('杭州分行')
  await openPicker('supplier/pickerList/index', { isBank: 1 })
  expect(readText()).toContain('杭州分行')

  network.isDown = true
  await app.find('.page:not(.covered) [type="search"]').setValue('余杭')
  await rendered()
  expect(readText()).not.toContain('杭州分行')
  network.isDown = false
  network.responses[api_lakala_bank] = branchList('余杭支行')
  await press('重试')
  expect(readText()).toContain('余杭支行')
})
