import { expect, test } from 'vitest'
import { storeIds, storeLinkQuery } from './storeIds'

test('identifies a small shop by its own id and the id of its store', () => {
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
])("passes the route's ids %j on as %j", (ids, link) => expect(storeLinkQuery(ids)).toEqual(link))
