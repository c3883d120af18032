import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()

/** Creates an SVG picture that contains its colour as an id, so that the stored pictures can be identified. */
const createPicture = (colour: string) => ({
  name: `${colour}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><rect id="${colour}" width="9" height="9" fill="${colour}"/></svg>`,
  ),
})

test.each(['jpeg', 'webp'])(
  "an uploaded %s photo is stored without its location data, and served so that it can't run scripts",
  async (format) => {
    const phone = await openPhone('#/office/news/news', '13900000042')
    const mimeType = `image/${format}`
    const dataUrl = await phone.evaluate((type) => document.createElement('canvas').toDataURL(type), mimeType)
    const locationData = Buffer.from('Exif N31 E121')
    const photo = Buffer.concat([Buffer.from(dataUrl.split(',')[1]!, 'base64'), locationData])

    const uploadResponse = phone.waitForResponse('**/api/upload')
    await activePage(phone).getByRole('button', { name: '上传图片或视频' }).tap()
    const chooser = phone.waitForEvent('filechooser')
    await phone.getByRole('button', { name: '图片', exact: true }).tap()
    await (await chooser).setFiles({ name: `photo.${format}`, mimeType, buffer: photo })
    const { data } = (await (await uploadResponse).json()) as { data: { src: string } }
    const storedFile = await phone.request.get(new URL(data.src, phone.url()).href)
    const body = (await storedFile.body()).toString('latin1')
    // The app converts photos to JPEG, which removes the location.
    const isJpeg = body.startsWith('\xff\xd8')
    expect(isJpeg).toBe(true)
    expect(body).not.toContain('Exif')
    expect(storedFile.headers()).toMatchObject({
      'content-security-policy': 'sandbox',
      'x-content-type-options': 'nosniff',
    })
  },
)

test('a new post with pictures, a topic, an artist, a record and a poll appears first in the feed', async () => {
  const phone = await openPhone('#/pages/interactive/index', '13900000041')
  const tap = (name: string | RegExp) => activePage(phone).getByRole('button', { name }).first().tap()
  const tapRow = (name: string) => activePage(phone).getByRole('link', { name }).tap()
  await tap('发布')
  await tap('帖子')

  await activePage(phone).getByRole('textbox').tap()
  await phone.keyboard.insertText('雨停以后，第二面才刚开始。')
  await tap('上传图片或视频')
  const chooser = phone.waitForEvent('filechooser')
  await phone.getByRole('button', { name: '图片', exact: true }).tap()
  await (await chooser).setFiles(['red', 'green', 'blue'].map(createPicture))

  await tapRow('动态类型')
  await tap('聆听笔记')
  await tapRow('关联艺术家')
  await tap(/^林雾/)
  await tap('确认选择')
  await tapRow('关联唱片/版本')
  await tap(/^山间小站/)
  await tap('确认选择')
  await tapRow('话题')
  await activePage(phone).getByPlaceholder('自定义话题').fill('雨停以后')
  await tap(/创建新话题/)
  await tapRow('投票')
  await activePage(phone).getByLabel('投票标题').fill('先放哪一面？')
  for (const picker of ['截止日期', '截止时间']) {
    await tap(picker)
    const sheet = phone.getByRole('dialog').filter({ hasText: picker })
    await sheet.getByRole('button', { name: '确认' }).tap()
    await sheet.waitFor({ state: 'hidden' })
  }
  await activePage(phone).getByLabel('选项 1', { exact: true }).fill('第一面')
  await activePage(phone).getByLabel('选项 2', { exact: true }).fill('第二面')
  await tap('完成')
  await tap('发布')

  const post = activePage(phone).locator('article').first()
  for (const text of ['雨停以后，第二面才刚开始。', '先放哪一面？', '聆听笔记', '林雾', '山间小站'])
    await post.getByText(text).first().waitFor()
  await post.getByText('雨停以后，第二面才刚开始。').tap()
  const pictures = activePage(phone).locator('.pictures img')
  await expect.poll(() => pictures.count()).toBe(3)
  const storedFiles = await pictures.evaluateAll((images) =>
    Promise.all(images.map(async (it) => (await fetch((it as HTMLImageElement).src)).text())),
  )
  expect(storedFiles.map((svg) => /id="(\w+)"/.exec(svg)?.[1])).toEqual(['red', 'green', 'blue'])
})
