import { expect, test } from 'vitest'
import { connect, openAppWith } from '../../../../tests/support/app'
import { shop_products, supplier_detail } from '@/types/endpoints'

test('shows the seller with its products, their monthly sales and their price ranges', async () => {
  const server = connect()
  server.network.responses[supplier_detail] = { id: 1, name: '南窗唱片行', haveLicenseNo: 2 }
  const goods = { id: 1, title: '唱片刷', salePrice: 10, minSalePrice: 10, maxSalePrice: 10, stock: 1, isPeriphery: 0 }
  server.network.responses[shop_products] = [goods, { ...goods, id: 2, salePrice: 20, maxSalePrice: 25, sellStock: 3 }]
  const { readText } = await openAppWith(server, 'product/supplier/supplier', { id: 1 })
  expect(readText()).toMatch(/^南窗唱片行.*资质类型：个人.*编号：.*月成交0件￥10.00唱片刷.*月成交3件￥10.00 - 25.00$/)
  expect(server.requestsTo(shop_products)[0]!.fields).toMatchObject({ supplierId: '1', limit: '10', isExamine: '1' })
})
