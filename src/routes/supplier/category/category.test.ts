import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import type { MerchantCategory } from '@/types/onboarding'

test('who only looks at the kind of merchant keeps the one that the form has', async () => {
  const { form, open, app, press } = await openForm({ mcc: undefined as MerchantCategory | undefined })
  const tapLast = (what: string) => app.findAll(`.page:not(.covered) ${what}`).at(-1)!.trigger('click')
  await open('supplier/category/category')
  await tapLast('[role="tab"]')
  await tapLast('.second button')
  await press('确定')
  const chosen = { ...form.mcc }
  await open('supplier/category/category')
  await press('确定')
  expect(form.mcc).toEqual(chosen)
})
