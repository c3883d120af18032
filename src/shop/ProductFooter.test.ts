import { expect, test } from 'vitest'
import { Accounts } from '../../server/users/accounts'
import { openApp, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { toast } from '@/kit/toasts'
import { moments_save } from '@/types/endpoints'
import { versionRows } from './productFooter/versionRows'

const [RECORD_COPY, REVIEWED_PRODUCT] = [1, 54]
const BUYER = '13800000001'

async function openFooter(id: number) {
  const page = await openApp('product/detail/detail', { id })
  const lower = () => page.app.find('.lower')
  const texts = (selector: string) =>
    lower()
      .findAll(selector)
      .map((it) => it.text())
  return { ...page, lower, texts }
}

test('shows version data for copies of records, and reviews for other products', async () => {
  expect((await openFooter(RECORD_COPY)).texts('.tabs button')).toEqual(['图文详情', '版本数据', '买家留言'])
  expect((await openFooter(REVIEWED_PRODUCT)).texts('.tabs button')).toEqual(['图文详情', '买家留言', '商品评价'])

  const rows = (kind: string) =>
    versionRows({ fieldMap: { publisher: '南窗唱片、北岸', album_properties: JSON.stringify([{ dictName: kind }]) } })
  expect(['黑胶唱片LP', 'CD唱片'].map((kind) => rows(kind).length)).toEqual([16, 13])
  expect(rows('CD唱片').find(({ name }) => name === '版本发行公司')?.text).toBe('南窗唱片\n北岸')
})

test('counts and filters reviews by rating', async () => {
  const footer = await openFooter(REVIEWED_PRODUCT)
  await footer.press('商品评价')
  const ratingLabels = footer.texts('.chips button')
  const [all = 0, ...ratingCounts] = ratingLabels.map((text) => Number(text.match(/\d+/)![0]))
  expect(all).toBe(ratingCounts.reduce((sum, count) => sum + count))
  expect(footer.texts('li')).toHaveLength(Math.min(all, 10))
  await footer.press(ratingLabels[3]!)
  expect(footer.texts('li')).toHaveLength(ratingCounts[2]!)
})

test('keeps the text of a message after a dropped response, and posts it only once when sent again', async () => {
  const footer = await openFooter(RECORD_COPY)
  signInUser(BUYER, { id: new Accounts().findOrCreateByMobile(BUYER).id })
  await footer.press('买家留言')
  const field = () => footer.app.find<HTMLTextAreaElement>('textarea[aria-label="留言"]')
  await footer.press('请输入留言...')
  await footer.press('提交')
  expect(toast.value?.message).toBe('请输入互动内容')
  await field().setValue('封套是哑光的吗？')
  footer.network.droppedPath = 'all'
  await footer.press('提交')
  expect([toast.value?.message, field().element.value]).toEqual([
    '网络异常，暂时无法确认是否已提交，请稍后重试',
    '封套是哑光的吗？',
  ])

  footer.network.droppedPath = undefined
  await footer.press('提交')
  expect(footer.requestsTo(moments_save).map(({ fields }) => fields)).toEqual([
    { type: 13, productIds: RECORD_COPY, content: '封套是哑光的吗？' },
  ])
  expect(footer.texts('li')[0]).toContain('封套是哑光的吗？')
})

test('reports a failed message as failed, even if an earlier message with the same text exists', async () => {
  const footer = await openFooter(RECORD_COPY)
  signInUser(BUYER, { id: new Accounts().findOrCreateByMobile(BUYER).id })
  for (const content of ['求带走', '一', '二', '三', '四', '五'])
    await callServer('POST', moments_save, { type: 13, productIds: RECORD_COPY, content })
  await footer.press('买家留言')
  async function sendMessage(words: string) {
    await footer.press('请输入留言...')
    await footer.app.find('textarea[aria-label="留言"]').setValue(words)
    await footer.press('提交')
    return toast.value?.message
  }
  const failedResponse = new Response('', { status: 504 })
  footer.network.responses[moments_save] = failedResponse
  expect(await sendMessage('求带走')).toBe('网络异常，请稍后重试')
  delete footer.network.responses[moments_save]
  expect(await sendMessage('还在吗')).toBe('发表成功')
  footer.network.responses[moments_save] = failedResponse
  expect(await sendMessage('还在吗')).toBe('网络异常，请稍后重试')
})
