import { expect, test } from 'vitest'
import { storeIds, storeLink } from './storeIds'

test('a small shop is named with the store that carries it', () => {
  const store = { id: 7, title: '南窗唱片行', type: 1, isBusiness: true }
  expect(storeIds(store)).toEqual({ merchantId: 7 })
  expect(storeIds({ id: 31, type: 5, merchantDTO: store })).toEqual({ merchantId: 7, shopId: 31 })
  expect(storeIds()).toEqual({})
})

test.each([
  [
    { merchantId: '7', shopId: '31' },
    { merchantId: '7', shopId: '31' },
  ],
  [{ merchantId: '7', shopId: '' }, { merchantId: '7' }],
  [{ merchantId: '', shopId: '31' }, {}],
])('the ids %j of a route lead on as %j', (ids, link) => expect(storeLink(ids)).toEqual(link))
