import { expect, test } from 'vitest'
import { albumSamples } from '../server/catalogue/samples/catalogue'
import type { Order } from '../src/types/order'
import { activePage, usePhone } from './support/browser'
import { callApi, requestCode } from './support/buyer'

const openPhone = usePhone()

/** Creates a 3000 × 1500 photo in the browser, larger than any phone screen. Returns it as Base64. */
function takePhoto(type: string): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 1500 })
  const brush = canvas.getContext('2d')!
  for (let spot = 0; spot < 5000; spot++) {
    brush.fillStyle = `hsl(${spot} 60% 50%)`
    brush.fillRect(Math.random() * 3000, Math.random() * 1500, 40, 40)
  }
  return canvas.toDataURL(type, 1).split(',')[1]!
}

test("keeps a visitor's rating while they sign in on a shared phone, and shows it on the record's page", async () => {
  const unrated = albumSamples.find((it) => it.missingData?.includes('ratings'))!
  const phone = await openPhone(`#/library/detail/index?id=${unrated.id}`, undefined, { lastUser: 1 })
  const currentPage = phone.locator('.page:not(.covered)')
  const ratingSection = currentPage.locator('.sec', { hasText: 'Music Rating' })
  await ratingSection.getByText('10.0分').waitFor()
  await ratingSection.getByText('参与评分').tap()

  const stars = currentPage.getByRole('slider')
  const { width } = (await stars.boundingBox())!
  await stars.tap({ position: { x: width * 0.72, y: 20 } })
  await currentPage.getByPlaceholder('唱片评价描述').fill('第二面从头到尾都舍不得换。')
  const buffer = Buffer.from(await phone.evaluate(takePhoto, 'image/jpeg'), 'base64')
  const [chooser] = await Promise.all([phone.waitForEvent('filechooser'), currentPage.getByText('上传图片').tap()])
  await chooser.setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
  await currentPage.getByText('发表评价').tap()

  await currentPage.getByPlaceholder('请输入手机号码').fill('13900000010')
  await requestCode(phone)
  await currentPage.getByPlaceholder('请输入短信验证码').fill('000010')
  await currentPage.getByRole('checkbox').tap()
  await currentPage.getByRole('button', { name: '登录', exact: true }).tap()

  await currentPage.getByText('7.5分').waitFor()
  expect(await currentPage.getByPlaceholder('唱片评价描述').inputValue()).toBe('第二面从头到尾都舍不得换。')
  await currentPage.getByText('发表评价').tap()

  await ratingSection.getByText('第二面从头到尾都舍不得换。').waitFor()
  await ratingSection.getByText('1人评分').waitFor()
  expect(await ratingSection.locator('.score b').innerText()).toBe('7.5分')
  const pictureSize = await ratingSection
    .locator('.pictures img')
    .evaluate(async (it: HTMLImageElement) => (await it.decode(), [it.naturalWidth, it.naturalHeight]))
  expect(pictureSize).toEqual([2000, 1000])
})

test.each(['jpeg', 'png'])('shrinks a %s picture in a review to its display size', async (kind) => {
  const buyer = '13800000001'
  const phone = await openPhone('', buyer)
  const completedOrders = await callApi<Order[]>(phone, buyer, '/api/order/list?state=7&page=1&limit=50')
  const unreviewed = completedOrders.find(({ isEvaluate }) => !isEvaluate)!
  const mimeType = `image/${kind}`
  const buffer = Buffer.from(await phone.evaluate(takePhoto, mimeType), 'base64')
  await phone.goto(`/#/mine/comments/comments?id=${unreviewed.id}`)
  const chooser = phone.waitForEvent('filechooser')
  await activePage(phone).getByText('上传图片').first().tap()
  const uploadResponse = phone.waitForResponse('**/api/upload')
  await (await chooser).setFiles({ name: `photo.${kind}`, mimeType, buffer })
  const { data } = (await (await uploadResponse).json()) as { data: { src: string } }
  const size = await phone.evaluate(async (src) => {
    const picture = Object.assign(new Image(), { src })
    await picture.decode()
    return [picture.naturalWidth, picture.naturalHeight]
  }, data.src)
  expect(size).toEqual([600, 300])
})

test('the text field stays visible above the keyboard and the bottom bar', async () => {
  const phone = await openPhone('#/library/evaluate/index?id=1&bindType=6')
  const descriptionField = phone.getByPlaceholder('唱片评价描述')
  await descriptionField.tap()
  await phone.setViewportSize({ width: 390, height: 430 })
  const bottom = async () => {
    const { y, height } = (await descriptionField.boundingBox())!
    return y + height
  }
  await expect.poll(bottom).toBeLessThan((await phone.locator('.foot').boundingBox())!.y)
})
