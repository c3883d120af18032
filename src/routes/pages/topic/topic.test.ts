import { expect, test } from 'vitest'
import { connect, openAppWith } from '../../../../tests/support/app'
import { special_detail } from '@/types/endpoints'

/** `salePrice` is the regular price, `actualPrice` the price for members, `marketPrice` the crossed-out price. */
const product = {
  id: 1,
  title: '潮汐邮局',
  salePrice: 268,
  actualPrice: 241.2,
  marketPrice: 298,
  isPeriphery: 0,
  stock: 3,
}

test.each([
  [1, ['268.00', '241.20']],
  [2, ['268.00', '241.20', '298.00']],
  [3, ['268.00', '298.00']],
])('in %i columns, a product with a lower price for members shows the prices %o', async (lineNumber, prices) => {
  const connection = connect()
  connection.network.responses[special_detail] = { id: 1, displayStyle: '1', lineNumber, products: [product] }
  const { app } = await openAppWith(connection, 'pages/topic/topic', { id: 1 })
  expect(
    app
      .find('.product .prices')
      .text()
      .match(/[\d.]+/g),
  ).toEqual(prices)
})
