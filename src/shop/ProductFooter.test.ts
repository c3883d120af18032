import { expect, test } from 'vitest'
import { Accounts } from '../../server/users/accounts'
import { openApp, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { toast } from '@/kit/toasts'
import { moments_save } from '@/types/endpoints'
import { MomentType } from '@/types/moments'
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

test('has a tab with version data for copies of records, and a tab with reviews for other products', async () => {
  expect((await openFooter(RECORD_COPY)).texts('.tabs button')).toEqual(['图文详情', '版本数据', '买家留言'])
  expect((await openFooter(REVIEWED_PRODUCT)).texts('.tabs button')).toEqual(['图文详情', '买家留言', '商品评价'])
})

test('the version data includes size, speed and weight for vinyl records only', () => {
  const rows = (kind: string) =>
    versionRows({ fieldMap: { publisher: '南窗唱片、北岸', album_properties: JSON.stringify([{ dictName: kind }]) } })
  const vinylRows = ['黑胶唱片尺寸', '黑胶唱片转速', '黑胶唱片重量']
  const names = (kind: string) => rows(kind).map(({ name }) => name)
  expect(names('黑胶唱片LP')).toEqual(expect.arrayContaining(vinylRows))
  expect(names('CD唱片')).toEqual(names('黑胶唱片LP').filter((name) => !vinylRows.includes(name)))
  // Each of several companies is on its own line.
  expect(rows('CD唱片').find(({ name }) => name === '版本发行公司')?.text).toBe('南窗唱片\n北岸')
})

test('the review tab counts and filters reviews by rating', async () => {
  const footer = await openFooter(REVIEWED_PRODUCT)
  await footer.press('商品评价')
  const ratingLabels = footer.texts('.chips button')
  const [all = 0, ...ratingCounts] = ratingLabels.map((text) => Number(text.match(/\d+/)![0]))
  expect(all).toBe(ratingCounts.reduce((sum, count) => sum + count))
  expect(footer.texts('li')).toHaveLength(Math.min(all, 10))
  await footer.press(ratingLabels[3]!)
  expect(footer.texts('li')).toHaveLength(ratingCounts[2]!)
})

test('a message whose response is dropped stays in the field, and is posted only once when the user sends it again', async () => {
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
    { type: MomentType.productNote, productIds: RECORD_COPY, content: '封套是哑光的吗？' },
  ])
  expect(footer.texts('li')[0]).toContain('封套是哑光的吗？')
})

test('reports that a message could not be sent, even if the product has an earlier message with the same text', async () => {
  const footer = await openFooter(RECORD_COPY)
  signInUser(BUYER, { id: new Accounts().findOrCreateByMobile(BUYER).id })
  // Five later messages: the tab doesn't load the first one.
  for (const content of ['求带走', '一', '二', '三', '四', '五'])
    await callServer('POST', moments_save, { type: MomentType.productNote, productIds: RECORD_COPY, content })
  await footer.press('买家留言')
  async function sendMessage(text: string) {
    await footer.press('请输入留言...')
    await footer.app.find('textarea[aria-label="留言"]').setValue(text)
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
