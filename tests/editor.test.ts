import type { Page } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
/** Serves the demo page of the editor, which isn't part of the built app. */
let devServer: ViteDevServer
beforeAll(async () => {
  devServer = await createServer({ server: { port: 0 }, logLevel: 'warn' })
  await devServer.listen()
})
afterAll(() => devServer.close())

const openEditorDemo = (phone: Page) => phone.goto(`${devServer.resolvedUrls!.local[0]}dev/widgets.html?only=UlvoEdit`)

const createPicture = (name: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" />'),
})
const PASTED_HTML =
  '<p onclick="window.harmed = true">贴入<script>window.harmed = true</script><img src="x" onerror="window.harmed = true"><img src="data:image/png;base64,AAAA"></p>'

test('the editor saves formatted text, pictures in order, and pasted text without its scripts', async () => {
  const phone = await openPhone()
  await openEditorDemo(phone)
  const demo = phone.locator('section').filter({ has: phone.getByRole('heading', { name: 'UlvoEdit' }) })
  const tapTool = (name: string) => demo.getByRole('button', { name, exact: true }).tap()
  const devTools = await phone.context().newCDPSession(phone)
  /** Types pinyin and replaces it with Chinese text, as an input method does. */
  async function typeChinese(pinyin: string, text: string) {
    await devTools.send('Input.imeSetComposition', {
      text: pinyin,
      selectionStart: pinyin.length,
      selectionEnd: pinyin.length,
    })
    await devTools.send('Input.insertText', { text })
  }

  await demo.getByRole('textbox').tap()
  await phone.keyboard.press('Control+End')
  await phone.keyboard.press('Enter')
  await tapTool('标题')
  await typeChinese('biaoti', '标题')
  await phone.keyboard.press('Enter')
  await tapTool('居中')
  await typeChinese('changpian', '唱片')
  await tapTool('加粗')
  await typeChinese('heijiao', '黑胶')
  await phone.route('**/api/upload', async (route) => {
    const isFirst = route.request().postData()!.includes('first')
    // The first picture must stay first even if its upload takes longer.
    if (isFirst) await phone.waitForTimeout(300)
    await route.fulfill({ json: { code: 0, data: { src: isFirst ? '/first' : '/second' } } })
  })
  const chooser = phone.waitForEvent('filechooser')
  await tapTool('插入图片')
  await (await chooser).setFiles([createPicture('first'), createPicture('second')])
  await demo.getByRole('textbox').getByRole('img').nth(2).waitFor()
  await phone.evaluate((html) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', html)
    document.activeElement!.dispatchEvent(
      new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
    )
  }, PASTED_HTML)
  await demo.getByText('贴入').waitFor()
  await tapTool('完成')

  const savedText = demo.locator('.rich-text').last()
  await savedText.getByText('贴入').waitFor()
  const html = await savedText.innerHTML()
  const lines = html.split(/(?=<(?:h2|p)\b)/)
  // The demo itself starts with three lines of text.
  expect(lines.slice(3)).toEqual([
    '<h2>标题</h2>',
    '<p style="text-align: center;">唱片<strong>黑胶</strong></p>',
    '<p><img src="/first" alt="图片" loading="lazy"></p>',
    '<p><img src="/second" alt="图片" loading="lazy"></p>',
    '<p>贴入<img src="x" alt="图片" loading="lazy"></p>',
  ])
  // Saving the text again doesn't change it.
  await tapTool('完成')
  expect(await savedText.innerHTML()).toBe(html)
  expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})

/** Type of an article in the exploration section. */
const EXPLORATION_TYPE = 5

test("adding a character to an old article changes nothing else, not even elements the editor doesn't support", async () => {
  const unsupportedHtml = [
    '<p style="font-size: 18px">首版见<a href="https://varnolo.example/1">目录</a></p>',
    '<p><a href="https://varnolo.example/2">购买</a></p><p><a href="https://varnolo.example/3">购买</a></p>',
    '<iframe src="https://varnolo.example/film"></iframe>',
    '<p><img src="data:image/png;base64,AAAA" data-custom="id=1"></p>',
    '<table border="1"><tbody><tr><td>A 面<img src="data:image/jpeg;base64,AAAA"></td></tr></tbody></table>',
  ].join('')
  const phone = await openPhone('', '13900000043')
  await phone.route('**/api/v3/news/info?*', (route) =>
    route.fulfill({
      json: {
        code: 0,
        data: { id: 7, type: EXPLORATION_TYPE, title: '旧文', details: `${unsupportedHtml}<p>封底</p>` },
      },
    }),
  )
  await phone.goto(`/#/myPost/article/index?type=${EXPLORATION_TYPE}&id=7&isEdit=true`)
  await activePage(phone).getByText('封底', { exact: true }).tap()
  await phone.keyboard.press('Control+End')
  await phone.keyboard.insertText('。')
  const saveRequest = phone.waitForRequest('**/api/v3/news/save')
  await activePage(phone).getByRole('button', { name: '完成' }).tap()
  expect((await saveRequest).postDataJSON()).toMatchObject({ details: `${unsupportedHtml}<p>封底。</p>` })
})

test('a divider can be inserted without changing other lines, undone, and redone after a pause', async () => {
  const phone = await openPhone()
  await phone.clock.install()
  await openEditorDemo(phone)
  const text = phone.getByRole('textbox')
  const tapTool = (name: string) => phone.getByRole('button', { name, exact: true }).tap()
  /** Returns the element name and the text of the first three lines. */
  const readLines = () =>
    text.evaluate((box) =>
      [...box.children].slice(0, 3).map((it) => `${it.tagName} ${it.textContent || it.querySelector('img')?.alt}`),
    )
  await text.tap()
  /** Moves the cursor to the start of the heading (`h2`), or to the text after the bold words (`b`). */
  const moveCursorTo = (part: 'h2' | 'b') =>
    text.evaluate((box, name) => {
      const element = box.querySelector(name)!
      getSelection()!.setPosition(name === 'b' ? element.nextSibling : element.firstChild, 0)
    }, part)

  await moveCursorTo('b')
  await tapTool('分隔线')
  const linesWithDivider = ['H2 首版黑胶', 'P 1983 年在香港压制，附原版歌词页', 'P 分隔线']
  await expect.poll(readLines).toEqual(linesWithDivider)
  await moveCursorTo('h2')
  await tapTool('分隔线')
  await expect.poll(readLines).toEqual(['P 分隔线', ...linesWithDivider.slice(0, 2)])

  await tapTool('撤销')
  await expect.poll(readLines).toEqual(linesWithDivider)
  await phone.clock.runFor(1000)
  await tapTool('重做')
  await expect.poll(readLines).toEqual(['P 分隔线', ...linesWithDivider.slice(0, 2)])
})
