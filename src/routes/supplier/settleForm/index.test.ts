import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { activePage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { NETWORK_ERROR, toast } from '@/kit/toasts'
import {
  api_lakala_area,
  api_lakala_bank,
  api_merchant_settled_info,
  api_merchant_settled_save,
  recognise_id_card,
} from '@/types/endpoints'
import { licenceTextFields, QualificationType, type SettleApplication, SettleStatus } from '@/types/onboarding'

/** Sample seller who has already applied. */
const SELLER = { mobile: '13800000002', name: '林森' }
const supplierId = 301
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser(SELLER.mobile)
})

const sentApplications = () =>
  connection.requestsTo(api_merchant_settled_save).map(({ fields }) => fields as unknown as SettleApplication)
/** Replaces the stored application with one that also contains fields unknown to the form: `taxNo` and `source`. */
async function mockStoredApplication(): Promise<SettleApplication> {
  const { params } = await callServer('GET', api_merchant_settled_info, { supplierId })
  const savedApplication = JSON.parse(params!) as SettleApplication
  const stored = {
    ...savedApplication,
    settlement: { ...savedApplication.settlement, taxNo: 'T-7' },
    source: 'counter',
  }
  connection.network.responses[api_merchant_settled_info] = {
    id: 9,
    settleStatus: SettleStatus.refused,
    params: JSON.stringify(stored),
  }
  return stored
}

test("submitting an application without changes keeps its id and the fields that the form doesn't have", async () => {
  const stored = await mockStoredApplication()
  const page = await openAppWith(connection, 'supplier/settleForm/index', { supplierId })
  for (const step of ['下一步', '下一步', '提交审核']) await page.press(step)
  expect(sentApplications()).toEqual([{ ...stored, supplierId: String(supplierId), id: 9 }])
})

test('after switching from business to individual, the application contains no licence data', async () => {
  const { settlement, attachFile, bizContent } = await mockStoredApplication()
  const page = await openAppWith(connection, 'supplier/settleForm/index', { supplierId })
  await page.press('下一步')
  await page.press('个人')
  for (const step of ['下一步', '提交审核']) await page.press(step)
  const [application] = sentApplications()
  const fieldsWithoutLicence = Object.entries(settlement).filter(
    ([name]) => !licenceTextFields.some((it) => it === name),
  )
  expect(application?.settlement).toEqual({
    ...Object.fromEntries(fieldsWithoutLicence),
    haveLicenseNo: QualificationType.person,
  })
  const { legalPersonidPositivePic, legalPersonidOppositePic, bankPic } = attachFile
  expect(application?.attachFile).toEqual({ legalPersonidPositivePic, legalPersonidOppositePic, bankPic })
  // Individuals get another business category.
  expect(application?.bizContent).not.toEqual(bizContent)
})

test('submits an application only once after a double tap and a dropped response', async () => {
  connection.network.droppedPath = api_merchant_settled_save
  const page = await openAppWith(connection, 'supplier/settleForm/index', { supplierId })
  for (const step of ['下一步', '下一步']) await page.press(step)
  await Promise.all([page.tap('提交审核'), page.tap('提交审核')])
  await page.rendered()
  expect(sentApplications()).toHaveLength(1)
  expect(activePage.value?.route).not.toBe('supplier/settleForm/index')
})

test('offers a retry instead of an empty form when the regions fail to load', async () => {
  connection.network.responses[api_lakala_area] = new Response('', { status: 504 })
  const page = await openAppWith(connection, 'supplier/settleForm/index', { supplierId })
  expect(page.app.find('.page:not(.covered) input').exists()).toBe(false)
  delete connection.network.responses[api_lakala_area]
  await page.press('重试')
  expect(page.app.find<HTMLInputElement>('.page:not(.covered) input').element.value).toBe(SELLER.name)
})

test('reports a network error during text recognition, and lets the seller type the name', async () => {
  vi.spyOn(phone, 'choosePictures').mockResolvedValueOnce([new File(['x'], 'id.png', { type: 'image/png' })])
  connection.network.responses[recognise_id_card] = new Response('', { status: 504 })
  const page = await openAppWith(connection, 'supplier/settleForm/index', { supplierId })
  await page.press('下一步')
  await page.press('身份证人像面')
  expect(toast.value?.message).toBe(NETWORK_ERROR)
  expect(page.app.find('textarea[aria-label="姓名"]').exists()).toBe(true)
})

test('changing the province clears the bank; in a province without cities, banks are searched in the whole province', async () => {
  const page = await openAppWith(connection, 'supplier/editBank/index', { supplierId })
  await page.press('浙江省')
  await page.press('香港特别行政区')
  expect(page.readText()).toContain('请选择开户银行')
  expect(page.readText()).not.toContain('杭州')
  await page.press('确定修改并提交审核')
  expect(sentApplications()).toEqual([])
  await page.press(/开户银行/)
  const hongKongCode = '2001'
  expect(connection.requestsTo(api_lakala_bank)[0]?.fields).toMatchObject({ parent: hongKongCode, platformId: '11' })
  await page.press(/招商银行.*营业部/)
  expect(page.readText()).toContain('招商银行香港')
})
