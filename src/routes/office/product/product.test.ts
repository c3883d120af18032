import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import { toast } from '@/kit/toasts'
import { goBack } from '@/kit/pages'
import { shop_products } from '@/types/endpoints'
import type { PostForm } from '@/types/postForm'

const openProductList = async () => {
  const page = await openForm<Pick<PostForm, 'productList'>>({ productList: [] })
  await page.openPicker('office/product/product')
  const linkedTitles = () => page.form.productList.map(({ title }) => title)
  const lastSearch = () => page.requestsTo(shop_products).at(-1)!.fields
  return { ...page, linkedTitles, lastSearch }
}

test('the user can link up to three products and remove them; going back keeps the changes', async () => {
  const page = await openProductList()
  await page.press('添加商品')
  await page.press('添加')
  for (let linkedCount = 1; linkedCount < 3; linkedCount++) {
    await page.press('继续添加')
    await page.press('添加')
  }
  expect(new Set(page.linkedTitles()).size).toBe(3)
  expect(page.readText()).not.toContain('继续添加')

  await page.openPicker('office/add/add')
  await page.press('添加')
  expect(toast.value?.message).toBe('最多可添加3个商品')
  goBack()
  await page.rendered()
  const [, ...remainingTitles] = page.linkedTitles()
  await page.press('删除')
  goBack()
  expect([page.isFormActive(), page.linkedTitles()]).toEqual([true, remainingTitles])
})

test('the product picker filters by tab, category and text; merchandise categories have subcategories', async () => {
  const page = await openProductList()
  const categoryNames = () => page.app.findAll('.page:not(.covered) .filters .chip').map((it) => it.text())
  await page.press('添加商品')
  expect(page.lastSearch()).toEqual({ page: '1', limit: '10', isCordLibrary: '1' })
  await page.press('CD唱片')
  expect(page.lastSearch()).toMatchObject({ categoryId: '2', isCordLibrary: '1' })

  await page.press('周边')
  expect(page.lastSearch()).toEqual({ page: '1', limit: '10', isCordLibrary: '0' })
  expect(categoryNames()).toEqual(['全部', '服饰', '印刷品'])
  await page.press('服饰')
  await page.press('T恤')
  expect(page.lastSearch()).toMatchObject({ categoryId: '401' })
  expect(categoryNames()).toEqual(['全部', 'T恤', '印刷品'])
  expect(page.readText()).toContain('林雾/Lin Wu')

  await page.app.find('.page:not(.covered) input').setValue('没有这样的')
  await page.rendered()
  expect(page.lastSearch()).toMatchObject({ categoryId: '401', searchTitle: '没有这样的' })
  expect(page.readText()).toContain('暂无商品')
})
