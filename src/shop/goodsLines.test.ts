import { expect, test } from 'vitest'
import { ActivityType, CartType, OrderType, type CartLine } from '@/types/cart'
import { OrderState, ShipmentState, type ShipmentLine } from '@/types/order'
import { DeliveryMode } from '@/types/shop'
import { appraisedGoods, cartGoods, orderGoods, parcelGoods, refundGoods } from './goodsLines'

const line: CartLine = {
  id: 1,
  productId: 2,
  skuId: 3,
  title: '潮汐邮局',
  pic: 'a.png',
  price: '268.00',
  quantity: 2,
  store: 5,
  isPeriphery: 1,
  baseModelList: [{ value: '黑胶 LP' }, { value: '海盐蓝' }],
  productType: CartType.shop,
  deliverWay: JSON.stringify([DeliveryMode.pickup, DeliveryMode.sameCity]),
}

test.each<[string, Partial<CartLine>, object]>([
  [
    'ordinary goods',
    {},
    { specs: '黑胶 LP 海盐蓝', price: '268.00', points: undefined, badge: '及时达', status: undefined },
  ],
  ['a negotiated price', { isBargaining: 1, negotiatePrice: 200 }, { price: 200 }],
  ['a price in points', { productType: CartType.pointsShop, integral: 500 }, { points: 500 }],
  [
    'a running flash sale',
    { activityType: ActivityType.flashSale, activityState: 1 },
    { badge: '限时秒杀', status: '活动进行中' },
  ],
  [
    'an activity that has ended',
    { activityType: ActivityType.team, activityState: 0 },
    { badge: undefined, status: '活动已结束' },
  ],
  [
    'a product that is no longer sold',
    { isInvalid: true, activityState: 1 },
    { status: '已下架', isUnavailable: true },
  ],
  ['sold-out goods', { store: 0, isInvalid: true }, { status: '已售罄', isUnavailable: true }],
])('formats a cart item with %s', (_, fields, goods) => expect(cartGoods({ ...line, ...fields })).toMatchObject(goods))

test('formats a product the same way in an order and in its parcels', () => {
  const common = { pic: 'a.png', quantity: 2, refundStock: 1, estimatedDeliveryTime: '2999-03-20 00:00:00' }
  const specifications = [{ value: 'CD' }]
  const appraisal = { id: 1, outcomeName: '正品' }
  const orderedProduct = {
    ...common,
    id: 2,
    title: '橘子汽水',
    salePrice: 45,
    propertiesList: specifications,
    appraisalDeliverExtend: appraisal,
  }
  const parcelLine: ShipmentLine = {
    ...common,
    // Of these 9 units, `deliverQuantity` are in the parcel.
    quantity: 9,
    productId: 2,
    productName: '橘子汽水',
    money: 45,
    salePrice: 50,
    deliverQuantity: 2,
    shouldQuantity: 2,
    skuId: 3,
    orderProductId: 4,
    deliverId: 5,
    specsList: specifications,
    specs: '',
    appraisalDeliverExtend: appraisal,
    refundOrderList: [],
  }
  const goods = {
    pic: 'a.png',
    title: '橘子汽水',
    specs: 'CD',
    price: 45,
    quantity: 2,
    afterSalesQuantity: 1,
    shippingDeadline: '2999年03月20日前发货',
    appraisalResult: appraisal,
  }
  const order = { orderType: OrderType.ordinary, state: OrderState.toShip }
  expect(orderGoods(orderedProduct, order)).toEqual(goods)
  expect(parcelGoods(parcelLine, { state: ShipmentState.notShipped }, order)).toEqual(goods)
  expect(parcelGoods(parcelLine, { state: ShipmentState.onItsWay }, order).shippingDeadline).toBeUndefined()
  // Appraised goods show the whole quantity, and the result from the line itself.
  expect(appraisedGoods({ ...parcelLine, flawOutcomeName: '轻微划痕' }, {})).toMatchObject({
    quantity: 9,
    appraisalResult: { flawOutcomeName: '轻微划痕' },
  })
})

test('reads the picture and specifications of a refunded product from JSON texts', () => {
  const refundedProduct = { productName: '橘子汽水', history: '{"pic":"a.png"}', payMoney: 45, refundStock: 2 }
  expect(refundGoods({ ...refundedProduct, specs: '[{"value":"CD"}]' })).toMatchObject({
    pic: 'a.png',
    title: '橘子汽水',
    specs: 'CD',
    price: 45,
    quantity: 2,
  })
  const noSpecifications = 'DEFAULT_SKU'
  expect(refundGoods({ ...refundedProduct, specs: noSpecifications }).specs).toBe('')
})
