import { expect, test } from 'vitest'
import { StoreType } from '@/types/shop'
import { storeIds, storeLinkQuery } from './storeIds'

test('identifies a store by its id, and a small shop by its own id and the id of its store', () => {
  const store = { id: 7, title: '南窗唱片行', type: StoreType.home, isBusiness: true }
  const smallShop = { id: 31, type: StoreType.smallShop, merchantDTO: store }
  expect(storeIds(store)).toEqual({ merchantId: 7 })
  expect(storeIds(smallShop)).toEqual({ merchantId: 7, shopId: 31 })
  expect(storeIds()).toEqual({})
})

test.each([
  [
    { merchantId: '7', shopId: '31' },
    { merchantId: '7', shopId: '31' },
  ],
  [{ merchantId: '7', shopId: '' }, { merchantId: '7' }],
  [{ merchantId: '', shopId: '31' }, {}],
])('leaves out missing ids in links, and a small shop without its store: %j becomes %j', (ids, query) =>
  expect(storeLinkQuery(ids)).toEqual(query),
)
