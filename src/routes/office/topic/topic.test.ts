import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { openForm } from '../../../../tests/support/form'
import { topic_list, topic_save, tree_list } from '@/types/endpoints'
import type { PostForm } from '@/types/postForm'

const createPostForm = (): PostForm => ({
  treeObj: { id: 2, name: '版本考据' },
  htObj: { id: 9, title: '旧话题' },
  productList: [],
  pollObj: undefined,
})

test("the category picker marks the post's category, and replaces it with the one that the user taps", async () => {
  const page = await openForm(createPostForm())
  await page.openPicker('office/tree/index')
  expect(page.app.findAll('.page:not(.covered) .chip.on').map((it) => it.text())).toEqual(['版本考据'])
  await page.press('演出现场')
  expect([page.isFormActive(), page.form.treeObj]).toEqual([true, { id: 6, name: '演出现场' }])
  expect(page.requestsTo(tree_list)[0]!.fields).toEqual({ type: '1' })
})

test('in the topic picker, the user can choose an existing topic, a new one, or none', async () => {
  const page = await openForm(createPostForm())
  const searchTopic = async (text: string) => {
    await page.openPicker('office/topic/topic')
    await page.app.find('.page:not(.covered) input').setValue(text)
    await page.rendered()
  }
  await searchTopic('R&B')
  expect(page.requestsTo(topic_list).at(-1)!.fields).toEqual({ page: '1', limit: '10', search: 'R&B', orderType: '1' })
  await page.press('R&B')
  expect([page.isFormActive(), page.form.htObj]).toEqual([
    true,
    expect.objectContaining({ id: expect.any(Number), title: 'R&B' }),
  ])

  await searchTopic('海边听的')
  await page.tapRow('创建新话题：海边听的')
  // The topic isn't created until the post is sent.
  expect([page.isFormActive(), page.form.htObj, page.requestsTo(topic_save)]).toEqual([true, { title: '海边听的' }, []])

  await page.openPicker('office/topic/topic')
  await page.press('不参与任何话题')
  expect([page.isFormActive(), page.form.htObj]).toEqual([true, undefined])
})

test.each(['office/tree/index', 'office/topic/topic', 'office/product/product', 'office/add/add', 'office/vote/vote'])(
  'when %s is opened without a form, for example by a reload, it asks the user to open it from the form',
  async (path) => {
    const { readText, press } = await openApp(path)
    expect(readText()).toContain('请从需要填写的页面重新进入')
    await press('返回')
    expect(readText()).not.toContain('请从需要填写的页面重新进入')
  },
)
