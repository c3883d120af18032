import { expect, test } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { call } from '@/kit/http'
import { toast } from '@/kit/toasts'
import { activePage, goBack, mountedPages } from '@/kit/pages'
import { fabulous_save, library_info, recordLibrary_versionPrice, shop_products } from '@/types/endpoints'
import { FabulousType } from '@/types/moments'

const PAGE = 'library/version/index'
const SOLD_VERSION_ID = 102
const UNSOLD_VERSION_ID = 103

test('"我拥有" and "我想要" require signing in; each tap toggles the button and updates its count', async () => {
  const page = await openApp(PAGE, { id: SOLD_VERSION_ID })
  const ownerCount = () => Number(page.readText().match(/(\d+)人已拥有/)![1])
  const wantCount = () => Number(page.readText().match(/(\d+)人想要/)![1])
  const [initialOwnerCount, initialWantCount] = [ownerCount(), wantCount()]
  await page.press('我拥有')
  expect(activePage.value?.route).toBe('pages/applogin/index')
  expect(page.requestsTo(fabulous_save)).toEqual([])

  // This user has already marked the version as wanted.
  signInUser('13900000001')
  await call('POST', fabulous_save, { momentsId: SOLD_VERSION_ID, state: 2, type: FabulousType.want })
  goBack()
  await page.settled()
  expect([ownerCount(), wantCount()]).toEqual([initialOwnerCount, initialWantCount + 1])

  for (const [buttonLabel, counts, message] of [
    ['我拥有', [initialOwnerCount + 1, initialWantCount + 1], '已添加到我已拥有'],
    ['我拥有', [initialOwnerCount, initialWantCount + 1], '已取消添加到我已拥有'],
    ['我想要', [initialOwnerCount, initialWantCount], '已取消添加到我想要'],
    ['我想要', [initialOwnerCount, initialWantCount + 1], '已添加到我想要'],
  ] as const) {
    await page.press(buttonLabel)
    expect([ownerCount(), wantCount()]).toEqual(counts)
    expect(toast.value?.message).toBe(message)
  }
  const savedVersion = await call('GET', library_info, { id: SOLD_VERSION_ID })
  expect(savedVersion).toMatchObject({
    data: { isHave: 0, isWant: 1, haveNo: initialOwnerCount, wantNo: initialWantCount + 1 },
  })
})

test('"我拥有" and "我想要" stay selected if the server has saved them but the page has received no response', async () => {
  const server = connect()
  signInUser()
  const { press } = await openAppWith(server, PAGE, { id: SOLD_VERSION_ID })
  server.network.droppedPath = fabulous_save
  await press('我想要')
  expect(toast.value?.message).toBe('已添加到我想要')
  // Selects "我拥有" on the server while the page still shows it as not selected.
  await call('POST', fabulous_save, { momentsId: SOLD_VERSION_ID, state: 2, type: FabulousType.have })
  server.network.isDown = true
  await press('我拥有')
  server.network.isDown = false
  // The first tap has failed, so the second one checks the server's state before sending.
  await press('我拥有')
  expect(await call('GET', library_info, { id: SOLD_VERSION_ID })).toMatchObject({ data: { isHave: 1, isWant: 1 } })
})

test('shows the version when its prices fail to load; a retry loads the prices, then the products', async () => {
  const server = connect()
  server.network.responses[recordLibrary_versionPrice] = new Response('', { status: 502 })
  const { readText, press } = await openAppWith(server, PAGE, { id: SOLD_VERSION_ID })
  expect(readText()).toContain('潮汐邮局')
  expect(server.requestsTo(shop_products)).toEqual([])
  delete server.network.responses[recordLibrary_versionPrice]
  await press('加载失败，点击重试')
  expect(server.requestsTo(shop_products).map((it) => it.fields)).toEqual([
    { page: '1', limit: '3', isExamine: '1', state: '1', recordLibraryId: String(SOLD_VERSION_ID) },
  ])
})

test('the price chart matches the list of sales and the price statistics', async () => {
  const page = await openApp(PAGE, { id: SOLD_VERSION_ID })
  await page.press('已售价格')
  const textsOf = (selector: string) => page.app.findAll(`.page:not(.covered) ${selector}`).map((it) => it.text())
  const chartTexts = textsOf('figure li')
  const sales = textsOf('.list li').map((text) => {
    const [, date, price] = text.match(/出售时间 (\S+) \d\d时￥(\d+)/)!
    return `${price}${date}`
  })
  expect(chartTexts.length).toBeGreaterThan(3)
  expect(chartTexts).toEqual(sales.reverse())
  const prices = chartTexts.map((text) => Number(text.slice(0, -'2024-03-05'.length)))
  const [lowest, , highest] = textsOf('.figures b')
  expect([lowest, highest]).toEqual([`￥${Math.min(...prices)}`, `￥${Math.max(...prices)}`])
})

test('shows a version without sales as a single chart point for today, without a list of sales', async () => {
  const page = await openApp(PAGE, { id: UNSOLD_VERSION_ID })
  expect(page.readText()).toMatch(/--\s*低位数/)
  await page.press('已售价格')
  const points = page.app.findAll('.page:not(.covered) figure li').map((it) => it.text())
  expect(points).toEqual([expect.stringMatching(/^0\d{4}-\d\d-\d\d$/)])
  expect(page.readText()).not.toContain('出售时间')
})

test('"我要寄卖此唱片" passes the version, its record and the artists to the consignment form', async () => {
  const page = await openApp(PAGE, { id: SOLD_VERSION_ID })
  await page.press('我要寄卖此唱片')
  expect(mountedPages.value.find(({ route }) => route === PAGE)!.exposed).toMatchObject({
    recordObj: { id: 1, pid: 0 },
    recordVersionObj: {
      id: SOLD_VERSION_ID,
      name: '潮汐邮局',
      isCheckVersion: true,
      fieldMap: { Issue_date: expect.any(String) },
    },
    starObjList: [{ starName: '林雾' }, { starName: '北岸四重奏' }],
  })
})
