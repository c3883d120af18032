import { beforeEach, expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { BehaviorCode } from '@/types/behavior'
import {
  behavior_get_new,
  behavior_save,
  library_have_list,
  supplier_product_list,
  user_record_showOrHide_get,
  user_record_showOrHide_post,
  user_sellerMsg,
} from '@/types/endpoints'
import { ShelfKind } from '@/types/userHome'
import { GoodsType } from './parts/goodsTypes'

/** `SELLER` hides the value of their records, and `COLLECTOR` hides which records they have and want. */
const [SELLER, COLLECTOR, OTHER_SELLER] = [301, 302, 303]
const signInOwner = () => signInUser('13800000002', { id: SELLER })

let server: ReturnType<typeof connect>
beforeEach(() => {
  server = connect()
  signInUser()
})
const openShop = (userId = SELLER) => openAppWith(server, 'product/home/home', { userId })

test("responses to other users don't contain the sections that the owner has hidden", async () => {
  const listFields = { type: ShelfKind.have, userId: SELLER, page: 1, limit: 6 }
  const fetchVisibleData = async () => ({
    value: (await callServer('GET', user_sellerMsg, { userId: SELLER })).maxMoney,
    records: (await callServer('GET', library_have_list, listFields)).length,
  })
  signInOwner()
  await callServer('POST', user_record_showOrHide_post, { showOrHideHave: 1 })
  expect(await fetchVisibleData()).toEqual({ value: expect.any(Number), records: 6 })
  signInUser()
  expect(await fetchVisibleData()).toEqual({ value: undefined, records: 0 })
  signInOwner()
  await callServer('POST', user_record_showOrHide_post, { showOrHide: 0, showOrHideHave: 0 })
  signInUser()
  expect(await fetchVisibleData()).toEqual({ value: expect.any(Number), records: 6 })
})

test('owners can edit their shop, and always see the value of their records', async () => {
  signInOwner()
  const { readText, press } = await openShop()
  expect(readText()).toMatch(/换封面.*我关注的商家.*￥[\d.]+唱片价值低位数/)
  expect(readText()).not.toContain('+关注')
  await press('对他人隐藏唱片价值')
  expect(await callServer('GET', user_record_showOrHide_get, { userId: SELLER })).toMatchObject({ showOrHide: 0 })
})

test("other users can't edit the shop, and see no records or their value until the privacy settings are loaded", async () => {
  server.network.responses[user_record_showOrHide_get] = new Response('', { status: 502 })
  const { readText, press } = await openShop(OTHER_SELLER)
  expect(readText()).toMatch(/\+关注.*\*\*\*唱片价值低位数/)
  expect(readText()).not.toContain('换封面')
  delete server.network.responses[user_record_showOrHide_get]
  await press('想要')
  expect(server.requestsTo(library_have_list)).toEqual([])
  await press('重试')
  expect(server.requestsTo(library_have_list)[0]!.fields).toMatchObject({
    type: String(ShelfKind.want),
    userId: String(OTHER_SELLER),
    isOthersSo: '1',
  })
  expect(readText()).toMatch(/￥[\d.]+唱片价值低位数/)
})

test("doesn't request the records of a user who hides them", async () => {
  const { readText, press } = await openShop(COLLECTOR)
  await press('已拥有')
  expect(readText()).toContain('用户暂未公开')
  expect(server.requestsTo(library_have_list)).toEqual([])
})

test('each tab and category requests its own products', async () => {
  const { press } = await openShop()
  const [records, merchandise] = [String(GoodsType.records), String(GoodsType.merchandise)]
  const lastRequestFields = () => {
    const { isSell, searchType, categoryId } = server.requestsTo(supplier_product_list).at(-1)!.fields
    return { isSell, searchType, categoryId }
  }
  expect(lastRequestFields()).toEqual({ isSell: '0', searchType: records, categoryId: undefined })
  await press('CD唱片')
  expect(lastRequestFields()).toEqual({ isSell: '0', searchType: records, categoryId: '2' })
  await press('出售周边')
  expect(lastRequestFields()).toEqual({ isSell: '0', searchType: merchandise, categoryId: undefined })
  await press('已售罄商品')
  expect(lastRequestFields()).toEqual({ isSell: '1', searchType: undefined, categoryId: undefined })
})

test('if the response to a follow request was dropped, the next tap shows the result without following again', async () => {
  signInUser('13900000001')
  const { press, tap, readText, rendered } = await openShop()
  // The server processes the follow request, but both its response and that of the status request are dropped.
  await callServer('POST', behavior_save, { ...BehaviorCode.followShop, bindId: SELLER })
  server.network.responses[behavior_save] = new Response('', { status: 502 })
  server.network.responses[behavior_get_new] = new Response('', { status: 502 })
  await press('+关注')
  server.network.responses = {}
  const earlierCount = server.requestsTo(behavior_save).length
  await press('+关注')
  expect(server.requestsTo(behavior_save)).toHaveLength(earlierCount)
  expect(readText()).toContain('取消关注')

  await tap('取消关注')
  dialogs[0]!.answer(true)
  await rendered()
  expect(readText()).toContain('+关注')
  expect(await callServer('GET', behavior_get_new, { ...BehaviorCode.followShop, bindId: SELLER })).toBe(false)
})
