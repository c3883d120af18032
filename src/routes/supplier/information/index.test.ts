import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { activePage } from '@/kit/pages'
import { api_supplierProduct_saveSupplier, supplier_get } from '@/types/endpoints'
import type { SellerAccountDraft } from '@/types/onboarding'

const refund = { contactName: '许晚', contactPhone: '13800136021', address: '小河直街 26 号' }
const draft: SellerAccountDraft = { name: '慢转唱片', phone: '13900000321', refund }

test('resubmitting a new seller after a dropped response updates it instead of creating a second one', async () => {
  const connection = connect()
  signInUser('13900000321')
  const page = await openAppWith(connection, 'supplier/information/index')
  async function type(...words: string[]) {
    const fields = page.app.findAll('.page:not(.covered) :is(input, textarea)')
    for (const [at, word] of words.entries()) await fields[at]!.setValue(word)
  }
  await type(draft.name, draft.phone, refund.contactName, refund.contactPhone, refund.address)

  // The request arrives, but its response is dropped, and the app can't check the result either.
  await callServer('POST', api_supplierProduct_saveSupplier, draft)
  connection.network.isDown = true
  await page.press('提交')
  expect(activePage.value?.route).toBe('supplier/information/index')
  connection.network.isDown = false
  await type('快转唱片')
  await page.press('提交')

  const sent = connection.requestsTo(api_supplierProduct_saveSupplier).map(({ fields }) => fields)
  expect(sent.slice(1)).toEqual([draft, { ...draft, name: '快转唱片', id: expect.any(Number) }])
  expect(await callServer('GET', supplier_get)).toMatchObject({ name: '快转唱片', address: refund.address })
  expect(activePage.value?.route).not.toBe('supplier/information/index')
})

test("a failed resubmission of unchanged details isn't reported as done, although the server has the same details", async () => {
  const connection = connect()
  signInUser('13800000002')
  const page = await openAppWith(connection, 'supplier/information/index')
  connection.network.responses[api_supplierProduct_saveSupplier] = new Response('', { status: 502 })
  await page.press('提交')
  expect([connection.requestsTo(api_supplierProduct_saveSupplier).length, activePage.value?.route]).toEqual([
    1,
    'supplier/information/index',
  ])
})

test("a failed first submission isn't mistaken for one that was made on another phone", async () => {
  const connection = connect()
  signInUser('13900000321')
  const page = await openAppWith(connection, 'supplier/information/index')
  const fields = page.app.findAll('.page:not(.covered) :is(input, textarea)')
  for (const [at, word] of ['快转唱片', draft.phone, ...Object.values(refund)].entries())
    await fields[at]!.setValue(word)
  await callServer('POST', api_supplierProduct_saveSupplier, draft)
  connection.network.responses[api_supplierProduct_saveSupplier] = new Response('', { status: 502 })
  await page.press('提交')
  expect(activePage.value?.route).toBe('supplier/information/index')
  connection.network.responses = {}
  await page.press('提交')
  expect(connection.requestsTo(api_supplierProduct_saveSupplier).at(-1)!.fields).toHaveProperty('id')
  expect(await callServer('GET', supplier_get)).toMatchObject({ name: '快转唱片' })
})
