import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { call } from '@/kit/http'
import { phone } from '@/kit/phone/services'
import { activePage } from '@/kit/pages'
import { AppraisalType } from '@/types/checkout'
import { ExamineState, type ListedSku, type ListingDraft } from '@/types/consignment'
import {
  library_list,
  singer_list,
  supplier_get,
  supplier_product_info,
  supplier_product_list,
  supplier_product_save,
  supplier_productupdateV2,
} from '@/types/endpoints'
import { ListingKind, ShippingOption } from '@/types/shop'

const SELLER_ID = 301
const OPEN_SHEET = '.van-popup:not([style*="display: none"])'
const signInSeller = () => signInUser('13800000002', { id: SELLER_ID })
const fetchListingsInReview = (searchType: number) =>
  callServer('GET', supplier_product_list, {
    userId: SELLER_ID,
    searchType,
    isExamine: ExamineState.waiting,
    limit: 50,
  })

const sku: ListedSku = { salePrice: '1280', stock: 3, marketPrice: '1500', properties: 'DEFAULT_SKU', state: 1 }
const basicFields: ListingDraft = {
  title: '写着名字的一张',
  pic: '/a.png',
  files: ['/a.png', '/b.png', '/c.png'],
  skuList: [sku],
}
const terms: ListingDraft = {
  isPostage: 0,
  expressCompany: ShippingOption.ordinary,
  postMoney: '12.5',
  isOfficial: 0,
  isBargaining: 1,
  isAudit: 0,
}
const availability: ListingDraft = { isStock: 0, estimatedDeliveryTime: '2031-05-06', editorContent: '<p>签名</p>' }
/** Fields that the forms neither show nor change. */
const hiddenFields = { label: '[7]', warehouse: 'B2' }
const commonFields = { ...basicFields, ...terms, ...availability, ...hiddenFields }

/** Ids from the dictionaries of the stand-in server. */
const grades: ListingDraft = { coatRating: 2701, recordRating: 2602 }
const categoryFields: ListingDraft = {
  categoryList: [[1], [2]],
  cateName: '黑胶唱片LP,CD唱片',
  brief: basicFields.title,
}
const appraisal: ListingDraft = {
  isAppraisal: 0,
  isSellerFreight: 1,
  twoIsPostage: 1,
  appraisalType: AppraisalType.both,
  twoExpressCompany: ShippingOption.express,
  twoPostMoney: 19,
}
const shirtFields: ListingDraft = { categoryList: [[401]], categoryId: 401, cateName: 'T恤', brief: '三个人的签名' }

async function createRecordDraft(): Promise<ListingDraft> {
  const [album] = await callServer('GET', library_list, { page: 1, limit: 1, pid: 0 })
  const ids = { recordLibraryPid: album!.id, recordLibraryId: album!.version![0]!.id }
  return { ...commonFields, ...ids, ...grades, ...categoryFields, ...appraisal }
}
async function createShirtDraft(): Promise<ListingDraft> {
  const artists = await callServer('GET', singer_list, { page: 1, limit: 3 })
  const otherNames = { artist_chinese_name: '', artist_english_name: 'Three' }
  const stars = artists.map(({ id, starName }) => ({ id, starName, ...otherNames }))
  return { ...commonFields, ...shirtFields, star: JSON.stringify(stars) }
}

test.each([
  ['record', 'consignment/addGoods/addGoods', ListingKind.records, createRecordDraft],
  ['merchandise', 'consignment/perimeter/index', ListingKind.merchandise, createShirtDraft],
])(
  'submitting an unchanged %s listing keeps its fields and sends the stock that is left after a sale',
  async (_, formRoute, kind, createDraft) => {
    const connection = connect()
    signInSeller()
    await call('POST', supplier_product_save, await createDraft())
    const id = (await fetchListingsInReview(kind)).find(({ title }) => title === basicFields.title)!.id
    const listingBefore = await callServer('GET', supplier_product_info, { id })

    // The server may leave out the id in its response.
    const storedListing = { ...listingBefore, id: undefined }
    connection.network.responses[supplier_product_info] = storedListing
    const page = await openAppWith(connection, formRoute, { id })
    // One copy is sold while the form is open.
    connection.network.responses[supplier_product_info] = { ...storedListing, skuList: [{ ...sku, stock: 2 }] }
    await page.press('提交修改')
    const sentDraft = connection.requestsTo(supplier_productupdateV2)[0]!.fields as unknown as ListingDraft
    delete connection.network.responses[supplier_product_info]
    const listingAfter = await callServer('GET', supplier_product_info, { id })

    expect({ ...listingAfter, skuList: [] }).toEqual({ ...listingBefore, skuList: [] })
    expect(sentDraft).toMatchObject({ id: String(id), skuList: [{ stock: 2, marketPrice: '1500' }] })
    if (kind === ListingKind.merchandise) expect(JSON.parse(sentDraft.star!)).toHaveLength(3)
  },
)

test('the artists of a merchandise listing can be removed', async () => {
  const connection = connect()
  signInSeller()
  await call('POST', supplier_product_save, await createShirtDraft())
  const id = (await fetchListingsInReview(ListingKind.merchandise)).find(({ title }) => title === basicFields.title)!.id
  const page = await openAppWith(connection, 'consignment/perimeter/index', { id })
  await page.press(/^关联艺术家/)
  await page.press('不想选了')
  await page.press('提交修改')
  expect(connection.requestsTo(supplier_productupdateV2)[0]!.fields.star).toBe('[]')
})

test('a new listing gets all names of the version as its title, even if they exceed the length limit', async () => {
  const connection = connect()
  signInSeller()
  const page = await openAppWith(connection, 'library/version/index', { id: 205 })
  await page.press('我要寄卖此唱片')
  const title = page.app.find<HTMLTextAreaElement>('.page:not(.covered) textarea').element.value
  expect(title).toBe(
    'Songs for an Empty Swimming Pool, Recorded Live at the Old Harbour Customs House（墨绿限定）/空泳池之歌（墨绿限定）',
  )
})

test('after the user has edited a listing, the list page reloads once and shows the listing in the 待审核 tab', async () => {
  const connection = connect()
  signInSeller()
  const page = await openAppWith(connection, 'consignment/consignment/index')
  const title = page.app.find('.page:not(.covered) .product-row .name').text()
  await page.press('编辑')
  const requestCount = connection.requestsTo(supplier_product_list).length
  await page.press('提交修改')
  expect(activePage.value?.route).toBe('consignment/consignment/index')
  expect(connection.requestsTo(supplier_product_list)).toHaveLength(requestCount + 1)
  expect(page.readText()).toContain(title)
  expect(page.app.find('.page:not(.covered) [aria-selected="true"]').text()).toBe('待审核')
})

test('if the response is dropped, submitting a new listing again updates it instead of creating a second one', async () => {
  const connection = connect()
  signInSeller()
  vi.spyOn(phone, 'choosePictures').mockResolvedValue([new File(['photo'], 'copy.png', { type: 'image/png' })])
  const page = await openAppWith(connection, 'library/version/index', { id: 201 })
  await page.press('我要寄卖此唱片')
  // Adds a picture.
  await page.press('（0/15）')
  async function fillIn(price: string, stock?: string) {
    const [priceInput, stockInput] = page.app.findAll('.page:not(.covered) label input')
    await priceInput!.setValue(price)
    if (stock) await stockInput!.setValue(stock)
  }
  for (const row of [/^外套评级 /, /^唱片评级 /]) {
    await page.press(row)
    await page.press('NM', OPEN_SHEET)
    await page.press('确认', OPEN_SHEET)
  }
  // A price with a comma is invalid, so nothing is sent.
  await fillIn('1,280', '1')
  await page.press('确认发布')
  expect(connection.requestsTo(supplier_product_save)).toEqual([])

  // The request arrives, but its response is dropped, and the app can't check the result either.
  connection.network.droppedPath = 'all'
  await fillIn('1280')
  await page.press('确认发布')
  expect(activePage.value?.route).toBe('consignment/addGoods/addGoods')
  connection.network.droppedPath = undefined
  await fillIn('1180')
  await page.press('确认发布')
  expect(activePage.value?.route).toBe('library/version/index')
  // The URL of an uploaded picture distinguishes the new listing from the sample data.
  const createdListings = (await fetchListingsInReview(ListingKind.records)).filter(({ pic }) =>
    pic.includes('uploads'),
  )
  expect(createdListings).toMatchObject([{ salePrice: 1180 }])
})

test("sellers aren't asked to register if their seller account fails to load, and can try again", async () => {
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
