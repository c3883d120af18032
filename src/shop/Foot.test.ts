import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { CartType } from '@/types/cart'
import IntegralFoot from './IntegralFoot.vue'

test.each([
  ['first', 'vnlo5standin001', ['首页', '唱片库', '互动专区', '商城', '我的']],
  ['second', 'vnlo5standin002', ['唱片库', '首页', '商城', '我的']],
])('the tab bar shows the tabs of the %s tenant', async (_, appId, tabNames) => {
  connect()
  vi.stubEnv('VITE_APP_ID', appId)
  vi.resetModules()
  const { default: Foot } = await import('./Foot.vue')
  const bar = mount(Foot, { props: { channel: 'sort' } })
  expect(bar.findAll('button').map((it) => it.text())).toEqual(tabNames)
  expect(bar.findAll('.on')).toHaveLength(0)
})

test("the points shop's bar counts the items of its own cart, and reloads the count when its page is shown", async () => {
  const { settled, network, requestsTo } = connect()
  signInUser()
  network.responses['/api/purchase/count'] = 3
  const bar = mount(IntegralFoot, { props: { channel: 'order', productType: '2' } })
  await settled()
  expect(bar.find('.count').text()).toBe('3')
  network.responses['/api/purchase/count'] = 0
  // The page toggles `isUpdate` each time it is shown.
  await bar.setProps({ isUpdate: true })
  await settled()
  expect(bar.find('.count').exists()).toBe(false)
  const pointsCart = String(CartType.pointsShop)
  expect(requestsTo('/api/purchase/count').map((it) => it.fields.purchaseType)).toEqual([pointsCart, pointsCart])
})
