import { expect, test } from 'vitest'
import { albumSamples } from '../server/catalogue/samples/catalogue'
import { smsCodeFor } from '../server/users/accounts'
import { RatingBindType } from '../src/types/catalogue'
import { type Order, OrderState } from '../src/types/order'
import { activePage, usePhone } from './support/browser'
import { callApi, requestSmsCode } from './support/buyer'

const openPhone = usePhone()

/** Draws a photo of 3000 × 1500 pixels in the browser, larger than any phone screen. Returns it as Base64. */
function createPhoto(mimeType: string): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 1500 })
  const context = canvas.getContext('2d')!
  for (let spot = 0; spot < 5000; spot++) {
    context.fillStyle = `hsl(${spot} 60% 50%)`
    context.fillRect(Math.random() * 3000, Math.random() * 1500, 40, 40)
  }
  return canvas.toDataURL(mimeType, 1).split(',')[1]!
}

test("a visitor writes a rating, signs in without losing it, and sees it on the record's page", async () => {
  const unratedAlbum = albumSamples.find((it) => it.missingData?.includes('ratings'))!
  // Another user has used the phone before.
  const phone = await openPhone(`#/library/detail/index?id=${unratedAlbum.id}`, undefined, { lastUser: 1 })
  const currentPage = activePage(phone)
  const ratingSection = currentPage.locator('.sec', { hasText: 'Music Rating' })
  // Albums without ratings show the maximum score.
  await ratingSection.getByText('10.0分').waitFor()
  await ratingSection.getByText('参与评分').tap()

  const mobile = '13900000010'
  const stars = currentPage.getByRole('slider')
  const { width } = (await stars.boundingBox())!
  // A tap at 72 % of the width selects 7.5 points.
  await stars.tap({ position: { x: width * 0.72, y: 20 } })
  await currentPage.getByPlaceholder('唱片评价描述').fill('第二面从头到尾都舍不得换。')
  const buffer = Buffer.from(await phone.evaluate(createPhoto, 'image/jpeg'), 'base64')
  const [chooser] = await Promise.all([phone.waitForEvent('filechooser'), currentPage.getByText('上传图片').tap()])
  await chooser.setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
  await currentPage.getByText('发表评价').tap()

  await currentPage.getByPlaceholder('请输入手机号码').fill(mobile)
  await requestSmsCode(phone)
  await currentPage.getByPlaceholder('请输入短信验证码').fill(smsCodeFor(mobile))
  await currentPage.getByRole('checkbox').tap()
  await currentPage.getByRole('button', { name: '登录', exact: true }).tap()

  await currentPage.getByText('7.5分').waitFor()
  expect(await currentPage.getByPlaceholder('唱片评价描述').inputValue()).toBe('第二面从头到尾都舍不得换。')
  await currentPage.getByText('发表评价').tap()

  await ratingSection.getByText('第二面从头到尾都舍不得换。').waitFor()
  await ratingSection.getByText('1人评分').waitFor()
  expect(await ratingSection.locator('.score b').innerText()).toBe('7.5分')
  const pictureSize = await ratingSection.locator('.pictures img').evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    return [image.naturalWidth, image.naturalHeight]
  })
  // The app has scaled the photo down before the upload.
  expect(pictureSize).toEqual([2000, 1000])
})

test.each(['jpeg', 'png'])('a %s photo in a product review is scaled down before the upload', async (format) => {
  const buyer = '13800000001'
  const phone = await openPhone('', buyer)
  const completedOrders = await callApi<Order[]>(
    phone,
    buyer,
    `/api/order/list?state=${OrderState.completed}&page=1&limit=50`,
  )
  const unreviewedOrder = completedOrders.find(({ isEvaluate }) => !isEvaluate)!
  const mimeType = `image/${format}`
  const buffer = Buffer.from(await phone.evaluate(createPhoto, mimeType), 'base64')
  await phone.goto(`/#/mine/comments/comments?id=${unreviewedOrder.id}`)
  const chooser = phone.waitForEvent('filechooser')
  await activePage(phone).getByText('上传图片').first().tap()
  const uploadResponse = phone.waitForResponse('**/api/upload')
  await (await chooser).setFiles({ name: `photo.${format}`, mimeType, buffer })
  const { data } = (await (await uploadResponse).json()) as { data: { src: string } }
  const size = await phone.evaluate(async (src) => {
    const picture = Object.assign(new Image(), { src })
    await picture.decode()
    return [picture.naturalWidth, picture.naturalHeight]
  }, data.src)
  expect(size).toEqual([600, 300])
})

test('while the user writes a rating, the text field stays visible above the keyboard and the bottom bar', async () => {
  const phone = await openPhone(`#/library/evaluate/index?id=1&bindType=${RatingBindType.music}`)
  const descriptionField = phone.getByPlaceholder('唱片评价描述')
  await descriptionField.tap()
  // The on-screen keyboard reduces the height of the viewport.
  await phone.setViewportSize({ width: 390, height: 430 })
  const readFieldBottom = async () => {
    const { y, height } = (await descriptionField.boundingBox())!
    return y + height
  }
  await expect.poll(readFieldBottom).toBeLessThan((await phone.locator('.foot').boundingBox())!.y)
})
