import { decodeQR } from 'qr/decode.js'
import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { OrderState } from '../src/types/order'
import { DeliveryMode } from '../src/types/shop'
import { front, usePhone } from './support/browser'
import { orders, tap } from './support/buyer'

const [BUYER, STAFF] = ['13800000001', '13800000003']
const openPhone = usePhone()

/** The dots of a saved picture, as a camera would give them. */
async function photographed(phone: Page, path: string) {
  const photo = await phone.evaluate(
    async (picture) => {
      const image = new Image()
      image.src = `data:image/png;base64,${picture}`
      await image.decode()
      const { width, height } = image
      const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
      canvas.drawImage(image, 0, 0)
      const reader = new FileReader()
      reader.readAsDataURL(new Blob([canvas.getImageData(0, 0, width, height).data]))
      await new Promise((resolve) => reader.addEventListener('load', resolve))
      return { width, height, dots: String(reader.result).split(',')[1]! }
    },
    await readFile(path, 'base64'),
  )
  return { ...photo, data: Buffer.from(photo.dots, 'base64') }
}

/** Saves the poster in front, and opens on another phone what somebody finds who scans it. */
async function scanSaved(phone: Page, button: string, mobile?: string): Promise<Page> {
  const saving = phone.waitForEvent('download')
  await phone.getByRole('button', { name: button }).tap()
  await phone.getByText('图片保存成功').waitFor()
  const link = decodeQR(await photographed(phone, await (await saving).path()), { timeLimit: 5000 })
  const site = new URL('/', phone.url()).href
  expect(link.startsWith(site)).toBe(true)
  return openPhone(link.slice(site.length), mobile)
}

test('whoever scans the poster of a product finds the product, and has its maker as referrer', async () => {
  const phone = await openPhone('#/product/detail/detail?id=1', BUYER)
  await front(phone).getByText('分享', { exact: true }).tap()
  await tap(phone, '生成海报')
  const visitor = await scanSaved(phone, '保存图片')
  await front(visitor).getByRole('heading', { name: '潮汐邮局' }).waitFor()
  const user = await phone.evaluate(() => localStorage.getItem('prd_userInfo'))
  const referrer = await visitor.evaluate(() => localStorage.getItem('prd_pidCode'))
  expect(user).toContain(`"id":${JSON.parse(referrer!)},`)
})

test('the poster of a pickup code opens the page of the store with that code', async () => {
  const phone = await openPhone('', BUYER)
  const { id, code } = (await orders(phone, BUYER)).find(
    ({ mode, state }) => Number(mode) === DeliveryMode.pickup && state > OrderState.toShip,
  )!
  await phone.goto(`/#/mine/orderDet/orderDet?id=${id}`)
  await tap(phone, '查看提货码')
  const staff = await scanSaved(phone, '保存到相册', STAFF)
  await staff.frameLocator('iframe').getByText(code!).waitFor()
})
