import { decodeQR } from 'qr/decode.js'
import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'

/** Decodes a PNG file into RGBA pixels, with the help of the browser. */
async function decodePng(phone: Page, path: string) {
  const decoded = await phone.evaluate(
    async (png) => {
      const image = new Image()
      image.src = `data:image/png;base64,${png}`
      await image.decode()
      const { width, height } = image
      const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
      canvas.drawImage(image, 0, 0)
      const reader = new FileReader()
      reader.readAsDataURL(new Blob([canvas.getImageData(0, 0, width, height).data]))
      await new Promise((resolve) => reader.addEventListener('load', resolve))
      const dataUrl = String(reader.result)
      return { width, height, pixels: dataUrl.split(',')[1]! }
    },
    await readFile(path, 'base64'),
  )
  return { width: decoded.width, height: decoded.height, data: Buffer.from(decoded.pixels, 'base64') }
}

/** Saves the displayed poster as a picture. Returns the link in its QR code, without the site's URL. */
export async function savePosterAndReadLink(phone: Page, buttonName: string): Promise<string> {
  const download = phone.waitForEvent('download')
  await phone.getByRole('button', { name: buttonName }).tap()
  await phone.getByText('图片保存成功').waitFor()
  const posterPath = await (await download).path()
  const link = decodeQR(await decodePng(phone, posterPath), { timeLimit: 5000 })
  const siteUrl = new URL('/', phone.url()).href
  expect(link.startsWith(siteUrl)).toBe(true)
  return link.slice(siteUrl.length)
}
