import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import type { ImportForm } from '@/types/catalogueForms'
import { library_list } from '@/types/endpoints'

test('shows the records that match the search text, and passes the selected one to the form', async () => {
  const page = await openForm<ImportForm>({ productObj: undefined })
  await page.openPicker('library/import/index')
  await page.app.find('.page:not(.covered) input').setValue('文火')
  await page.rendered()
  expect(page.readText()).toContain('演唱 半夏')
  await page.press('导入')
  expect([page.isFormActive(), page.form.productObj?.title]).toEqual([true, '文火'])
  // One request when the page opened, and one for the search.
  expect(page.requestsTo(library_list)).toHaveLength(2)
})
