import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { RecordEntry } from '../src/types/catalogue'
import { front, usePhone } from './support/browser'
import { ask } from './support/buyer'

const openPhone = usePhone()

const sleeve = {
  name: 'sleeve.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><rect width="9" height="9"/></svg>'),
}

/** The hands of somebody who fills in a form: they open a row, do something in its sheet, and confirm. */
function handsOn(phone: Page) {
  const tap = (name: string | RegExp) => front(phone).getByRole('button', { name }).last().tap()
  /** The same in one of several open sheets, which is gone then. */
  async function confirm(title: string) {
    const sheet = front(phone).getByRole('dialog', { name: title })
    await sheet.getByRole('button', { name: '确认' }).tap()
    await sheet.waitFor({ state: 'hidden' })
  }
  const row = (label: string) => front(phone).locator('.cell', { hasText: label }).first().tap()
  async function choose(label: string, ...names: (string | RegExp)[]) {
    await row(label)
    for (const name of names) await tap(name)
  }
  async function write(...texts: [placeholder: string, text: string][]) {
    for (const [placeholder, text] of texts) await front(phone).getByPlaceholder(placeholder).fill(text)
    await tap('确认')
  }
  async function addSong(code: string, name: string) {
    await tap('添加歌曲+')
    await front(phone).getByLabel('歌曲号码').fill(code)
    await front(phone).getByLabel('歌曲名称').fill(name)
    await tap('确认')
  }
  return { tap, confirm, row, choose, write, addSong }
}

test('an album whose answer got lost is there once, with all that was entered, and others can propose a change', async () => {
  const phone = await openPhone('#/myPost/release/index', '13900000051')
  const { tap, confirm, row, choose, write, addSong } = handsOn(phone)
  await choose('艺术家', /^林雾/, /^沈沉舟/, '确认选择')
  await row('唱片名称')
  await write(['请填写唱片原名', '夜明けの貨物船'], ['请填写唱片简体中文名', '黎明货船'])
  const chooser = phone.waitForEvent('filechooser')
  await tap('（0/15）')
  await (await chooser).setFiles(sleeve)
  await choose('发行属性', /^专辑/)
  await choose('唱片语种', '日语', '确认')
  await choose('音乐类型', '流行/Pop', '民谣/Folk', '爵士/Jazz', '确认')
  await choose('唱片首发国家', '日本')
  await choose('发行年代', '2020年代')
  await choose('发行日期', /^发行年份/)
  await confirm('发行年份')
  await confirm('发行日期')
  await choose('创作人', '去选择', /^林雾/, '确认选择', '确认')
  await addSong('A1', '三番倉庫')
  await addSong('A2', '汽笛のあとで')

  await phone.route('**/recordLibrary/save', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await tap('确认上传')
  await front(phone).getByText('待平台审核').waitFor()

  const id = /\d+/.exec(phone.url().split('?')[1]!)![0]

  const reader = await openPhone(`#/library/detail/index?id=${id}`, '13900000052')
  /** Comes back until the review is through. */
  async function see(text: string) {
    const sought = front(reader).getByText(text).first()
    while (
      !(await sought.waitFor({ timeout: 2000 }).then(
        () => true,
        () => false,
      ))
    )
      await reader.reload()
  }
  await see('汽笛のあとで')
  await front(reader).getByText('乐迷0051创建').tap()
  const hands = handsOn(reader)
  await front(reader).getByText('A2、汽笛のあとで').waitFor()
  await hands.addSong('B1', '二人乗りの灯台')
  await hands.tap('提交修改')
  await hands.write(['请告诉我们你改了什么', '补上了B面'])
  await hands.tap('提交修改')
  await reader.getByText('修改成功').waitFor()
  await see('二人乗りの灯台')
  const own = await ask<RecordEntry[]>(phone, '13900000051', '/api/v3/recordLibrary/page?search=黎明货船')
  expect(own.map((it) => String(it.id))).toEqual([id])
})
