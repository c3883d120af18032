import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { RecordEntry, Artist } from '../src/types/catalogue'
import { activePage, dropResponses, retryUntilVisible, usePhone } from './support/browser'
import { callApi } from './support/buyer'

const openPhone = usePhone()

const coverFile = {
  name: 'sleeve.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><rect width="9" height="9"/></svg>'),
}

/** Returns the id in the query of the current page. */
const readIdFromUrl = (phone: Page) => /\d+/.exec(phone.url().split('?')[1]!)![0]

/** Returns helpers for filling in a form whose rows open sheets. */
function createFormHelpers(phone: Page) {
  const tap = (name: string | RegExp) => activePage(phone).getByRole('button', { name }).last().tap()
  /** Confirms the open sheet with this title and waits until it has closed. */
  async function confirmSheet(title: string) {
    const sheet = activePage(phone).getByRole('dialog', { name: title })
    await sheet.getByRole('button', { name: '确认' }).tap()
    await sheet.waitFor({ state: 'hidden' })
  }
  const openRow = (label: string) => activePage(phone).locator('.cell', { hasText: label }).first().tap()
  /** Opens a row and taps these buttons in its sheet, one after the other. */
  async function choose(label: string, ...buttonNames: (string | RegExp)[]) {
    await openRow(label)
    for (const name of buttonNames) await tap(name)
  }
  /** Fills in the text fields of the open sheet and confirms it. */
  async function fillAndConfirm(...texts: [placeholder: string, text: string][]) {
    for (const [placeholder, text] of texts) await activePage(phone).getByPlaceholder(placeholder).fill(text)
    await tap('确认')
  }
  async function addSong(trackNumber: string, name: string) {
    await tap('添加歌曲+')
    await activePage(phone).getByLabel('歌曲号码').fill(trackNumber)
    await activePage(phone).getByLabel('歌曲名称').fill(name)
    await tap('确认')
  }
  async function addPicture() {
    const chooser = phone.waitForEvent('filechooser')
    // The button for adding pictures shows how many there are.
    await tap('（0/15）')
    await (await chooser).setFiles(coverFile)
  }
  return { tap, confirmSheet, openRow, choose, fillAndConfirm, addSong, addPicture }
}

test('a new album is stored only once although the response is dropped, and another user adds a song to it', async () => {
  const phone = await openPhone('#/myPost/release/index', '13900000051')
  const { tap, confirmSheet, openRow, choose, fillAndConfirm, addSong, addPicture } = createFormHelpers(phone)
  await choose('艺术家', /^林雾/, /^沈沉舟/, '确认选择')
  await openRow('唱片名称')
  await fillAndConfirm(['请填写唱片原名', '夜明けの貨物船'], ['请填写唱片简体中文名', '黎明货船'])
  await addPicture()
  await choose('发行属性', /^专辑/)
  await choose('唱片语种', '日语', '确认')
  await choose('音乐类型', '流行/Pop', '民谣/Folk', '爵士/Jazz', '确认')
  await choose('唱片首发国家', '日本')
  await choose('发行年代', '2020年代')
  await choose('发行日期', /^发行年份/)
  await confirmSheet('发行年份')
  await confirmSheet('发行日期')
  await choose('创作人', '去选择', /^林雾/, '确认选择', '确认')
  await addSong('A1', '三番倉庫')
  await addSong('A2', '汽笛のあとで')

  await dropResponses(phone, '**/recordLibrary/save')
  await tap('确认上传')
  await activePage(phone).getByText('待平台审核').waitFor()

  const albumId = readIdFromUrl(phone)
  const readerPhone = await openPhone(`#/library/detail/index?id=${albumId}`, '13900000052')
  /** Reloads the album's page until the text appears, because the operator's review takes a few seconds. */
  const waitForText = (text: string) =>
    retryUntilVisible(() => readerPhone.reload(), activePage(readerPhone).getByText(text))
  await waitForText('汽笛のあとで')
  const firstTrackNumber = activePage(readerPhone).locator('.tracks .meta', { hasText: 'A1' })
  expect((await firstTrackNumber.boundingBox())!.height, '"A1" stands on one line').toBeLessThan(24)
  await activePage(readerPhone).getByText('乐迷0051创建').tap()
  const readerForm = createFormHelpers(readerPhone)
  await activePage(readerPhone).getByText('A2、汽笛のあとで').waitFor()
  await readerForm.addSong('B1', '二人乗りの灯台')
  await readerForm.tap('提交修改')
  await readerForm.fillAndConfirm(['请告诉我们你改了什么', '补上了B面'])
  await readerForm.tap('提交修改')
  await readerPhone.getByText('修改成功').waitFor()
  await waitForText('二人乗りの灯台')
  const albums = await callApi<RecordEntry[]>(phone, '13900000051', '/api/v3/recordLibrary/page?search=黎明货船')
  expect(albums.map((it) => String(it.id))).toEqual([albumId])
})

test('everything that the user enters for a new version is stored, and appears when it is opened for editing', async () => {
  const phone = await openPhone('#/myPost/version/index?recordId=1', '13900000053')
  const { tap, confirmSheet, openRow, choose, fillAndConfirm, addPicture } = createFormHelpers(phone)
  await openRow('版本名称')
  await fillAndConfirm(['请填写版本原名', '潮汐邮局（灯塔版）'], ['请填写版本英文名', 'Lighthouse Edition'])
  await addPicture()
  await choose('是否为正式发行', '不是/No')
  await choose('非正式发行', '试听白标', '宣传样片', '确认')
  await choose('发行国家', '日本', '荷兰', '确认')
  await choose('发行日期', /^发行年份/)
  await confirmSheet('发行年份')
  await confirmSheet('发行日期')

  await openRow('版本数据')
  await choose('版本属性', '黑胶唱片LP', '确认')
  await choose('版本标签', '彩胶', '确认')
  await openRow('版本唱片数量')
  await fillAndConfirm(['请填写数量', '2'])
  await openRow('唱片颜色')
  await fillAndConfirm(['请填写颜色中文名', '海蓝'], ['请填写颜色英文名', 'Sea Blue'])
  await choose('黑胶唱片尺寸', '12英寸', '确认')
  await choose('黑胶唱片转速', '45转', '确认')
  await activePage(phone).getByPlaceholder('请填写黑胶唱片重量').fill('180')
  await activePage(phone).getByPlaceholder('请填写包装总重量').fill('0.7')
  await choose('Catalog编码', '添加一行')
  await activePage(phone).getByPlaceholder('请填写版本发行公司').first().fill('南窗')
  await activePage(phone).getByPlaceholder('请填写Catalog编码').first().fill('SW:01')
  await confirmSheet('Catalog编码')
  await openRow('ISBN编号')
  await fillAndConfirm(['请填写编号位置或样式', '封底'], ['请填写ISBN编号', '6901234567890'])
  await openRow('制作与盘中心编码')
  await fillAndConfirm(['请填写盘面位置', 'A面'], ['请填写制作与盘中心编码', 'SW-01-A1'])
  await confirmSheet('版本数据')

  await choose('发行，制造', '添加版本发行公司')
  await openRow('制造商')
  await activePage(phone).getByRole('textbox', { name: '英文名 English' }).fill('Shiomi Press')
  await confirmSheet('制造商')
  await openRow('版权授权商')
  await activePage(phone).locator('[contenteditable]').fill('℗ 南窗唱片')
  await tap('完成')
  await confirmSheet('发行，制造与其他信息')
  await tap('确认上传')
  await activePage(phone).getByText('待平台审核').waitFor()

  const versionId = readIdFromUrl(phone)
  const { fieldMap } = await callApi<RecordEntry>(phone, '13900000053', `/api/v3/recordLibrary/info?id=${versionId}`)
  expect(fieldMap).toMatchObject({
    record_quantity: '2×LP',
    record_color: '海蓝/Sea Blue',
    record_weight: '180克/G',
    package_weight: '0.7克/G',
    catalog_code: '南窗:SW:01',
    ISBN_code: '封底:6901234567890',
    manufacturing_code: 'A面:SW-01-A1',
    // The user has added a row for a publisher, but left it empty.
    publisher: '',
    manufacturer: 'Shiomi Press',
  })

  await phone.goto(phone.url().replace(/#.*/, `#/myPost/version/index?id=${versionId}`))
  const form = activePage(phone)
  for (const text of ['Lighthouse Edition', '潮汐邮局', '宣传样片、试听白标', '日本、荷兰', '℗ 南窗唱片'])
    await form.getByText(text).first().waitFor()
  await openRow('版本数据')
  for (const text of ['黑胶唱片LP', '彩胶', '2×LP', '12英寸', '45转']) await form.getByText(text).last().waitFor()
  expect(await form.getByPlaceholder('请填写包装总重量').inputValue()).toBe('0.7')
})

test('a new artist is stored only once although the response is dropped, with everything that the user entered', async () => {
  const phone = await openPhone('#/myPost/artist/index', '13900000054')
  const { tap, openRow, choose, fillAndConfirm, addPicture } = createFormHelpers(phone)
  await openRow('艺人名称')
  await fillAndConfirm(
    ['请填写艺人原名', '灯塔看守人'],
    ['请填写艺人英文名', 'Keepers'],
    ['请填写昵称或其他语种译名', '塔哥'],
  )
  await addPicture()
  await choose('艺人演唱语种', '粤语', '确认')
  await choose('音乐类型', '流行/Pop', '确认')
  await choose('艺人性别', '男')
  await openRow('艺人介绍')
  await activePage(phone).getByRole('textbox').fill('守着<海>\n唱歌')
  await tap('保存')
  await tap('添加网站+')
  await fillAndConfirm(['请填写网址', 'keepers.example'], ['请填写网站名称', '官网'])
  await tap('添加账号+')
  await activePage(phone).getByRole('radio', { name: '小红书' }).tap()
  await fillAndConfirm(['请填写社交媒体账号', '@keepers'])
  for (const name of ['添加关联+', /^林雾/, '确认选择']) await tap(name)

  await dropResponses(phone, '**/singer/star')
  await tap('确认上传')
  await activePage(phone).getByText('待审核发布').waitFor()

  // `isFailed=1` includes artists that the operator hasn't reviewed yet.
  const artists = await callApi<Artist[]>(phone, '13900000054', '/api/v3/singer/star/list?isFailed=1&search=灯塔看守人')
  expect(artists).toHaveLength(1)
  await phone.goto(phone.url().replace(/#.*/, `#/myPost/artist/index?id=${artists[0]!.id}`))
  for (const text of ['塔哥', '粤语', '守着<海>', 'keepers.example（官网）', '@keepers', '林雾'])
    await activePage(phone).getByText(text).first().waitFor()
  await activePage(phone).getByRole('img', { name: '小红书' }).waitFor()
})
