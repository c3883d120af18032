import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { openForm } from '../../../../tests/support/form'
import { returnToApp } from '../../../../tests/support/time'

const PAGE = 'library/category/category'

test('requires a subcategory for merchandise, and shows only those of the selected category', async () => {
  const { form, openPicker, app, press, network, rendered } = await openForm({ params: { title: '唱片刷' } })
  await openPicker(PAGE, { isRecommend: 1 })
  await press('确定')
  expect([toast.value?.message, activePage.value!.route]).toEqual(['请选择商品分类', PAGE])

  const activePageElement = () => app.find('.page:not(.covered)')
  const [firstCategory, secondCategory] = activePageElement().findAll('[role="tab"]')
  await activePageElement().find('.subcategories button').trigger('click')
  network.isDown = true
  await secondCategory!.trigger('click')
  await rendered()
  expect(activePageElement().findAll('.subcategories .cell')).toHaveLength(0)
  network.isDown = false
  await firstCategory!.trigger('click')
  await rendered()
  const subcategoryCell = activePageElement().find('.subcategories .cell')
  await subcategoryCell.trigger('click')
  await press('确定')
  expect(form.params).toEqual({ title: '唱片刷', cateName: subcategoryCell.text(), categoryId: expect.any(Number) })
})

test("keeps the form's category until the user taps another one, which stays selected after switching apps", async () => {
  const page = await openForm({ params: { cateName: '打口带', categoryId: 77 } })
  const { form, openPicker, app, press, rendered } = page
  await openPicker(PAGE, { isRecommend: 0 })
  await press('确定')
  expect(form.params).toEqual({ cateName: '打口带', categoryId: 77 })

  // The first category is selected when the page opens, but applies only after a tap.
  for (const tabIndex of [0, 1]) {
    await openPicker(PAGE, { isRecommend: 0 })
    const categoryTab = app.findAll('.page:not(.covered) [role="tab"]')[tabIndex]!
    await categoryTab.trigger('click')
    await rendered()
    await returnToApp(page)
    await press('确定')
    expect(form.params).toMatchObject({ cateName: categoryTab.text() })
  }
})
