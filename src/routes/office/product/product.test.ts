import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import { toast } from '@/kit/toasts'
import { goBack } from '@/kit/pages'
import { shop_products } from '@/types/endpoints'
import type { PostForm } from '@/types/postForm'

const openProductList = async () => {
  const page = await openForm<Pick<PostForm, 'productList'>>({ productList: [] })
  await page.openPicker('office/product/product')
  const titles = () => page.form.productList.map(({ title }) => title)
  const lastQuery = () => page.requestsTo(shop_products).at(-1)!.fields
  return { ...page, titles, lastQuery }
}

test('links up to three different products, and keeps every change after going back', async () => {
  const page = await openProductList()
  await page.press('添加商品')
  await page.press('添加')
  for (const _ of [2, 3]) {
    await page.press('继续添加')
    await page.press('添加')
  }
  expect(new Set(page.titles()).size).toBe(3)
  expect(page.readText()).not.toContain('继续添加')

  await page.openPicker('office/add/add')
  await page.press('添加')
  expect(toast.value?.message).toBe('最多可添加3个商品')
  goBack()
  await page.rendered()
  const [, ...others] = page.titles()
  await page.press('删除')
  goBack()
  expect([page.isFormActive(), page.titles()]).toEqual([true, others])
})

test('finds products by text and category; merchandise has subcategories', async () => {
  const page = await openProductList()
  const categories = () => page.app.findAll('.page:not(.covered) .filters .chip').map((it) => it.text())
  await page.press('添加商品')
  expect(page.lastQuery()).toEqual({ page: '1', limit: '10', isCordLibrary: '1' })
  await page.press('CD唱片')
  expect(page.lastQuery()).toMatchObject({ categoryId: '2', isCordLibrary: '1' })

  await page.press('周边')
  expect(page.lastQuery()).toEqual({ page: '1', limit: '10', isCordLibrary: '0' })
  expect(categories()).toEqual(['全部', '服饰', '印刷品'])
  await page.press('服饰')
  await page.press('T恤')
  expect(page.lastQuery()).toMatchObject({ categoryId: '401' })
  expect(categories()).toEqual(['全部', 'T恤', '印刷品'])
  expect(page.readText()).toContain('林雾/Lin Wu')

  await page.app.find('.page:not(.covered) input').setValue('没有这样的')
  await page.rendered()
  expect(page.lastQuery()).toMatchObject({ categoryId: '401', searchTitle: '没有这样的' })
  expect(page.readText()).toContain('暂无商品')
})
