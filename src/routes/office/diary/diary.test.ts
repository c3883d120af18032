import { expect, test, vi } from 'vitest'
import { openApp, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { toast, waitForToastToClose } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { topic_list, topic_save, upload_file } from '@/types/endpoints'

test('a topic needs a title; if replacing its cover fails, it is saved with the previous cover', async () => {
  const page = await openApp('office/diary/diary')
  signInUser()
  await page.press('完成')
  expect(toast.value?.message).toBe('请输入话题标题')
  await page.app.find('input').setValue('海边听的')

  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['x'], 'cover.png', { type: 'image/png' })])
  page.network.responses[upload_file] = { src: '/pictures/uploads/cover' }
  await page.press('请上传封面图')
  page.network.responses[upload_file] = new Response('', { status: 500 })
  await page.app.find('.cover').trigger('click')
  await page.rendered()
  await waitForToastToClose()
  void page.tap('完成')
  await vi.waitFor(() => expect(toast.value?.message).toBe('话题保存成功'))
  expect(page.requestsTo(topic_save).map(({ fields }) => fields)).toEqual([
    { title: '海边听的', posterUrl: '/pictures/uploads/cover' },
  ])
  await page.rendered()
  expect(page.app.find('.page:not(.covered) .cover').exists()).toBe(false)
})

test("a failed save isn't mistaken for a success when another user has a topic with the same title", async () => {
  const page = await openApp('office/diary/diary')
  signInUser()
  const [existingTopic] = await callServer('GET', topic_list, { page: 1, limit: 1 })
  await page.app.find('input').setValue(existingTopic!.title)
  page.network.responses[topic_save] = new Response('', { status: 504 })
  await page.press('完成')
  expect([toast.value?.message, activePage.value?.route]).toEqual(['网络异常，请稍后重试', 'office/diary/diary'])
})
