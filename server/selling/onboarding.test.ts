import { expect, test } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { call, upload } from '../../src/kit/http'
import {
  api_merchant_settled_info,
  api_merchant_settled_save,
  recognise_bank_card,
  supplier_get,
  upload_file,
} from '../../src/types/endpoints'
import type { SettleApplication } from '../../src/types/onboarding'

const [SELLER_PHONE, OTHER_SELLER_PHONE] = ['13800000002', '13800000007']

test("a seller has no access to another seller's application or picture of a bank card", async () => {
  connect()
  signInUser(SELLER_PHONE)
  const { id: supplierId } = await callServer('GET', supplier_get)
  const { params } = await callServer('GET', api_merchant_settled_info, { supplierId })
  const card = await upload(upload_file, new File(['card'], 'card.png', { type: 'image/png' }))
  const imgUrl = (card.ok && card.data?.src) || ''
  expect(await callServer('GET', recognise_bank_card, { imgUrl })).toHaveProperty('result')

  signInUser(OTHER_SELLER_PHONE)
  expect(await callServer('GET', recognise_bank_card, { imgUrl })).toEqual({})
  expect(await call('GET', api_merchant_settled_info, { supplierId })).toMatchObject({ ok: false, reason: 'refused' })
  const otherApplication = JSON.parse(params!) as SettleApplication
  expect(await call('POST', api_merchant_settled_save, otherApplication)).toMatchObject({
    ok: false,
    reason: 'refused',
  })
})
