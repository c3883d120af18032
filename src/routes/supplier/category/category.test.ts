import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import type { MerchantCategory } from '@/types/onboarding'

test('confirming the picker without a new selection keeps the business category of the form', async () => {
  const { form, openPicker, app, press } = await openForm({ mcc: undefined as MerchantCategory | undefined })
  const tapLast = (selector: string) => app.findAll(`.page:not(.covered) ${selector}`).at(-1)!.trigger('click')
  await openPicker('supplier/category/category')
  await tapLast('[role="tab"]')
  await tapLast('.subcategories button')
  await press('确定')
  const firstSelection = { ...form.mcc }
  await openPicker('supplier/category/category')
  await press('确定')
  expect(form.mcc).toEqual(firstSelection)
})
