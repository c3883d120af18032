import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { call } from '@/kit/http'
import { phone } from '@/kit/phone/services'
import { activePage } from '@/kit/pages'
import type { ListedSku, ListingDraft } from '@/types/consignment'
import {
  library_list,
  singer_list,
  supplier_get,
  supplier_product_info,
  supplier_product_list,
  supplier_product_save,
  supplier_productupdateV2,
} from '@/types/endpoints'
import { ListingKind } from '@/types/shop'

const SELLER = 301
const OPEN_SHEET = '.van-popup:not([style*="display: none"])'
const signInSeller = () => signInUser('13800000002', { id: SELLER })
const fetchListings = (searchType: number) =>
  callServer('GET', supplier_product_list, { userId: SELLER, searchType, isExamine: 0, limit: 50 })

const sku: ListedSku = { salePrice: '1280', stock: 3, marketPrice: '1500', properties: 'DEFAULT_SKU', state: 1 }
const basicFields: ListingDraft = {
  title: '写着名字的一张',
  pic: '/a.png',
  files: ['/a.png', '/b.png', '/c.png'],
  skuList: [sku],
}
const sale: ListingDraft = {
  isPostage: 0,
  expressCompany: 2,
  postMoney: '12.5',
  isOfficial: 0,
  isBargaining: 1,
  isAudit: 0,
}
const availability: ListingDraft = { isStock: 0, estimatedDeliveryTime: '2031-05-06', editorContent: '<p>签名</p>' }
/** Fields that have no row in the forms. */
const fieldsWithoutRow = { label: '[7]', warehouse: 'B2' }
const common = { ...basicFields, ...sale, ...availability, ...fieldsWithoutRow }

const grades: ListingDraft = { coatRating: 2701, recordRating: 2602 }
const categoryFields: ListingDraft = {
  categoryList: [[1], [2]],
  cateName: '黑胶唱片LP,CD唱片',
  brief: basicFields.title,
}
const appraisal: ListingDraft = { isAppraisal: 0, isSellerFreight: 1, twoIsPostage: 1, appraisalType: 3 }
const courier: ListingDraft = { twoExpressCompany: 3, twoPostMoney: 19 }
const shirt: ListingDraft = { categoryList: [[401]], categoryId: 401, cateName: 'T恤', brief: '三个人的签名' }

async function recordDraft(): Promise<ListingDraft> {
  const [album] = await callServer('GET', library_list, { page: 1, limit: 1, pid: 0 })
  const ids = { recordLibraryPid: album!.id, recordLibraryId: album!.version![0]!.id }
  return { ...common, ...ids, ...grades, ...categoryFields, ...appraisal, ...courier }
}
async function shirtDraft(): Promise<ListingDraft> {
  const artists = await callServer('GET', singer_list, { page: 1, limit: 3 })
  const names = { artist_chinese_name: '', artist_english_name: 'Three' }
  const stars = artists.map(({ id, starName }) => ({ id, starName, ...names }))
  return { ...common, ...shirt, star: JSON.stringify(stars) }
}

test.each([
  ['record', 'consignment/addGoods/addGoods', ListingKind.records, recordDraft],
  ['merchandise', 'consignment/perimeter/index', ListingKind.merchandise, shirtDraft],
])(
  'saving an unchanged %s listing keeps all fields except stock sold meanwhile',
  async (_, formRoute, kind, draftOf) => {
    const connection = connect()
    signInSeller()
    await call('POST', supplier_product_save, await draftOf())
    const id = (await fetchListings(kind)).find(({ title }) => title === basicFields.title)!.id
    const before = await callServer('GET', supplier_product_info, { id })

    // The server may leave out the id in its response.
    const storedListing = { ...before, id: undefined }
    connection.network.responses[supplier_product_info] = storedListing
    const page = await openAppWith(connection, formRoute, { id })
    // One copy is sold while the form is open.
    connection.network.responses[supplier_product_info] = { ...storedListing, skuList: [{ ...sku, stock: 2 }] }
    await page.press('提交修改')
    const sent = connection.requestsTo(supplier_productupdateV2)[0]!.fields as unknown as ListingDraft
    delete connection.network.responses[supplier_product_info]
    const after = await callServer('GET', supplier_product_info, { id })

    expect({ ...after, skuList: [] }).toEqual({ ...before, skuList: [] })
    expect(sent).toMatchObject({ id: String(id), skuList: [{ stock: 2, marketPrice: '1500' }] })
    if (kind === ListingKind.merchandise) expect(JSON.parse(sent.star!)).toHaveLength(3)
  },
)

test('fills in the title of a new listing with all names of the version, in full length', async () => {
  const connection = connect()
  signInSeller()
  const page = await openAppWith(connection, 'library/version/index', { id: 205 })
  await page.press('我要寄卖此唱片')
  const title = page.app.find<HTMLTextAreaElement>('.page:not(.covered) textarea').element.value
  expect(title).toBe(
    'Songs for an Empty Swimming Pool, Recorded Live at the Old Harbour Customs House（墨绿限定）/空泳池之歌（墨绿限定）',
  )
})

test('after editing a listing, the list reloads once and shows it in the 待审核 tab', async () => {
  const connection = connect()
  signInSeller()
  const page = await openAppWith(connection, 'consignment/consignment/index')
  const name = page.app.find('.page:not(.covered) .product-row .name').text()
  await page.press('编辑')
  const before = connection.requestsTo(supplier_product_list).length
  await page.press('提交修改')
  expect(activePage.value?.route).toBe('consignment/consignment/index')
  expect(connection.requestsTo(supplier_product_list)).toHaveLength(before + 1)
  expect(page.readText()).toContain(name)
  expect(page.app.find('.page:not(.covered) [aria-selected="true"]').text()).toBe('待审核')
})

test('resubmitting a new listing after a dropped response updates it instead of creating a second one', async () => {
  const connection = connect()
  signInSeller()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['photo'], 'copy.png', { type: 'image/png' })])
  const page = await openAppWith(connection, 'library/version/index', { id: 201 })
  await page.press('我要寄卖此唱片')
  await page.press('（0/15）')
  const type = async (...words: string[]) => {
    const fields = page.app.findAll('.page:not(.covered) label input')
    for (const [at, word] of words.entries()) await fields[at]!.setValue(word)
  }
  for (const row of [/^外套评级 /, /^唱片评级 /]) {
    await page.press(row)
    await page.press('NM', OPEN_SHEET)
    await page.press('确认', OPEN_SHEET)
  }
  await type('1,280', '1')
  await page.press('确认发布')
  expect(connection.requestsTo(supplier_product_save)).toEqual([])

  // The request arrives, but its response is dropped, and the app can't check the result either.
  connection.network.droppedPath = 'all'
  await type('1280')
  await page.press('确认发布')
  expect(activePage.value?.route).toBe('consignment/addGoods/addGoods')
  connection.network.droppedPath = undefined
  await type('1180')
  await page.press('确认发布')
  expect(activePage.value?.route).toBe('library/version/index')
  const createdListings = (await fetchListings(ListingKind.records)).filter(({ pic }) => pic.includes('uploads'))
  expect(createdListings).toMatchObject([{ salePrice: 1180 }])
})

test("doesn't ask a seller to register when their seller record fails to load", async () => {
  const connection = connect()
  signInSeller()
  connection.network.responses[supplier_get] = new Response('', { status: 502 })
  const page = await openAppWith(connection, 'consignment/perimeterList/index')
  await page.press('申请寄卖')
  expect(page.readText()).not.toContain('去入驻')
  delete connection.network.responses[supplier_get]
  await page.press('申请寄卖')
  expect(activePage.value?.route).toBe('consignment/perimeter/index')
})
