import { beforeEach, expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { activePage } from '@/kit/pages'
import { api_supplierProduct_saveSupplier, supplier_get } from '@/types/endpoints'
import type { SupplierDraft } from '@/types/onboarding'

const SELLER_PHONE = '13800000002'
const NEW_USER_PHONE = '13900000321'
const returnAddress = { contactName: '许晚', contactPhone: '13800136021', address: '小河直街 26 号' }
const draft: SupplierDraft = { name: '慢转唱片', phone: NEW_USER_PHONE, refund: returnAddress }

let connection: ReturnType<typeof connect>
beforeEach(() => void (connection = connect()))

async function openForm(mobile: string) {
  signInUser(mobile)
  const page = await openAppWith(connection, 'supplier/information/index')
  /** Fills in the first inputs, in this order: name, phone, contact name, contact phone, address. */
  async function fillIn(...texts: string[]) {
    const inputs = page.app.findAll('.page:not(.covered) :is(input, textarea)')
    for (const [index, text] of texts.entries()) await inputs[index]!.setValue(text)
  }
  return { fillIn, submit: () => page.press('提交') }
}
const isFormOpen = () => activePage.value?.route === 'supplier/information/index'
const failSubmissions = () =>
  (connection.network.responses[api_supplierProduct_saveSupplier] = new Response('', { status: 502 }))
const submissions = () => connection.requestsTo(api_supplierProduct_saveSupplier).map(({ fields }) => fields)

test('resubmitting the form of a new seller after a dropped response updates the seller instead of creating another', async () => {
  const { fillIn, submit } = await openForm(NEW_USER_PHONE)
  await fillIn(draft.name, draft.phone, ...Object.values(returnAddress))

  // The server creates the seller, but the app gets no responses.
  connection.network.droppedPath = 'all'
  await submit()
  expect(isFormOpen()).toBe(true)
  connection.network.droppedPath = undefined
  await fillIn('快转唱片')
  await submit()

  expect(submissions()).toEqual([draft, { ...draft, name: '快转唱片', id: expect.any(Number) }])
  expect(await callServer('GET', supplier_get)).toMatchObject({ name: '快转唱片', address: returnAddress.address })
  expect(isFormOpen()).toBe(false)
})

test("a failed submission of unchanged data isn't mistaken for a successful one", async () => {
  const { submit } = await openForm(SELLER_PHONE)
  failSubmissions()
  await submit()
  expect(submissions()).toHaveLength(1)
  expect(isFormOpen()).toBe(true)
})

test('if the user became a seller on another phone, a failed submission keeps the form open, and the next one updates the seller', async () => {
  const { fillIn, submit } = await openForm(NEW_USER_PHONE)
  await fillIn('快转唱片', draft.phone, ...Object.values(returnAddress))
  await callServer('POST', api_supplierProduct_saveSupplier, draft)
  failSubmissions()
  await submit()
  expect(isFormOpen()).toBe(true)

  connection.network.responses = {}
  await submit()
  expect(submissions().at(-1)).toHaveProperty('id')
  expect(await callServer('GET', supplier_get)).toMatchObject({ name: '快转唱片' })
})
