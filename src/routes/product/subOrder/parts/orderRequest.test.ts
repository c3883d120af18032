import { expect, test } from 'vitest'
import { OrderType } from '@/types/cart'
import { DeliveryMode } from '@/types/shop'
import { findOrderProblem, type Draft } from './orderRequest'
import { closedNotice } from './storeHours'

test('reports problems with the order details one at a time', () => {
  const draft: Draft = {
    ids: '1',
    mode: DeliveryMode.mail,
    orderType: OrderType.overseas,
    node: '',
    version: '2',
    couponIds: [],
    integral: 500,
  }
  const corrections: [Partial<Draft>, string | undefined][] = [
    [{}, '您的积分余额为300，不足以购买该产品'],
    [{ integral: 300 }, '请选择发货门店'],
    [{ merchantId: 1 }, '请选择收货地址'],
    [{ addressId: 1 }, '请填写购买人'],
    [{ userName: '李' }, '请输入正确真实姓名（至少2位汉字）'],
    [{ userName: '阿依古丽·李' }, '请填写身份证号码'],
    [{ idcard: '1101011990030712x' }, '请输入正确的身份证'],
    [{ idcard: '11010119900307123x' }, undefined],
  ]
  const problemOf = (order: Draft) => findOrderProblem(order, { isOverseas: true, pointsBalance: 300 })
  for (const [correction, message] of corrections) expect(problemOf(Object.assign(draft, correction))).toBe(message)
  expect(problemOf({ ...draft, mode: DeliveryMode.pickup, merchantId: undefined })).toBe('请选择提货门店')
})

test.each<[string, string | undefined, boolean, string | undefined]>([
  ['8:30', '9：00-18：00', true, '本店暂末营业，请于9：00-18：00期间提货！'],
  ['8:30', '9：00-18：00', false, '对不起，工作人员末上班，您的订单将于9：00后进行配送！'],
  ['18:00', '9:00-18:00', true, undefined],
  ['18:01', '9:00-18:00', true, '本店已歇业，请于次日9:00-18:00期间提货！'],
  ['18:01', '9:00-18:00', false, '本店已歇业，您的订单将于次日9:00后进行配送！'],
  ['18:01', '装修中，暂停营业', true, undefined],
  ['18:01', undefined, true, undefined],
])('at %s a store with the opening hours "%s" (pickup: %s) shows: %s', (time, hours, isPickup, message) => {
  expect(closedNotice(hours, isPickup, new Date(`2027-03-07T${time.padStart(5, '0')}`))).toBe(message)
})
