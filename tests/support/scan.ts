import { decodeQR } from 'qr/decode.js'
import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'

/** Decodes a saved image into pixel data. */
async function loadPixels(phone: Page, path: string) {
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
      return { width, height, pixels: String(reader.result).split(',')[1]! }
    },
    await readFile(path, 'base64'),
  )
  return { ...photo, data: Buffer.from(photo.pixels, 'base64') }
}

/** Saves the displayed poster and returns the link in its QR code. */
export async function savePosterAndReadLink(phone: Page, button: string): Promise<string> {
  const download = phone.waitForEvent('download')
  await phone.getByRole('button', { name: button }).tap()
  await phone.getByText('图片保存成功').waitFor()
  const link = decodeQR(await loadPixels(phone, await (await download).path()), { timeLimit: 5000 })
  const site = new URL('/', phone.url()).href
  expect(link.startsWith(site)).toBe(true)
  return link.slice(site.length)
}
