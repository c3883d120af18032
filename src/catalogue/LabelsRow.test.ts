import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import LabelsRow from './LabelsRow.vue'

test('what is chosen though it is not offered stays beside another choice', async () => {
  const [french, other] = ['法语', '其他语言'].map((dictName, id) => ({ id, dictName }))
  const row = await showWidget(LabelsRow, { modelValue: [other!], label: '语种', items: [french!] })
  await row.open()
  await row.press('法语')
  await row.press('确认')
  const chosen = () => row.values('update:modelValue')?.[0]
  await vi.waitUntil(chosen)
  expect(chosen()).toMatchObject([french, other])
})
