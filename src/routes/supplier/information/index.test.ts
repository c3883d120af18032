import { expect, test } from 'vitest'
import { connect, show, signedIn } from '../../../../tests/support/app'
import { answerOf } from '../../../../tests/support/server'
import { front } from '@/kit/pages'
import { api_supplierProduct_saveSupplier, supplier_get } from '@/types/endpoints'
import type { SupplierDraft } from '@/types/onboarding'

const refund = { contactName: '许晚', contactPhone: '13800136021', address: '小河直街 26 号' }
const draft: SupplierDraft = { name: '慢转唱片', phone: '13900000321', refund }

test('a new seller whose answer got lost is one seller, with what was typed last', async () => {
  const line = connect()
  signedIn('13900000321')
  const page = await show(line, 'supplier/information/index')
  async function type(...words: string[]) {
    const fields = page.app.findAll('.page:not(.covered) :is(input, textarea)')
    for (const [at, word] of words.entries()) await fields[at]!.setValue(word)
  }
  await type(draft.name, draft.phone, refund.contactName, refund.contactPhone, refund.address)

  // It arrives, but the app doesn't hear of it, nor can it ask.
  await answerOf('POST', api_supplierProduct_saveSupplier, draft)
  line.line.down = true
  await page.press('提交')
  expect(front.value?.route).toBe('supplier/information/index')
  line.line.down = false
  await type('快转唱片')
  await page.press('提交')

  const sent = line.sentTo(api_supplierProduct_saveSupplier).map(({ fields }) => fields)
  expect(sent.slice(1)).toEqual([draft, { ...draft, name: '快转唱片', id: expect.any(Number) }])
  expect(await answerOf('GET', supplier_get)).toMatchObject({ name: '快转唱片', address: refund.address })
  expect(front.value?.route).not.toBe('supplier/information/index')
})

test('papers sent once more as they were have not arrived as long as no new review has begun', async () => {
  const line = connect()
  signedIn('13800000002')
  const page = await show(line, 'supplier/information/index')
  line.line.answers[api_supplierProduct_saveSupplier] = new Response('', { status: 502 })
  await page.press('提交')
  expect([line.sentTo(api_supplierProduct_saveSupplier).length, front.value?.route]).toEqual([
    1,
    'supplier/information/index',
  ])
})

test('first papers that got lost are not told as sent when others came from another phone', async () => {
  const line = connect()
  signedIn('13900000321')
  const page = await show(line, 'supplier/information/index')
  const fields = page.app.findAll('.page:not(.covered) :is(input, textarea)')
  for (const [at, word] of ['快转唱片', draft.phone, ...Object.values(refund)].entries())
    await fields[at]!.setValue(word)
  await answerOf('POST', api_supplierProduct_saveSupplier, draft)
  line.line.answers[api_supplierProduct_saveSupplier] = new Response('', { status: 502 })
  await page.press('提交')
  expect(front.value?.route).toBe('supplier/information/index')
  line.line.answers = {}
  await page.press('提交')
  expect(line.sentTo(api_supplierProduct_saveSupplier).at(-1)!.fields).toHaveProperty('id')
  expect(await answerOf('GET', supplier_get)).toMatchObject({ name: '快转唱片' })
})
