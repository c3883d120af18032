import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import type { StarForm } from '@/types/catalogueForms'

test('gives the form a performing artist from the catalogue, or only the typed name', async () => {
  const page = await openForm<StarForm>({ starObj: undefined })
  const search = async (words: string) => {
    await page.openPicker('myPost/stars/index')
    await page.app.find('.page:not(.covered) input').setValue(words)
    await page.rendered()
  }
  await search('林')
  await page.press('林雾')
  expect([page.isFormActive(), page.form.starObj]).toEqual([true, expect.objectContaining({ star: '林雾' })])
  await search('没有人知道')
  await page.press('直接添加')
  expect(page.form.starObj).toEqual({ star: '没有人知道' })
})
