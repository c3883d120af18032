import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toast } from '../../src/kit/toasts'
import type { ActivityProduct } from '../../src/types/activities'
import { ParticipationRole, TeamState } from '../../src/types/activityRecords'
import { ActivityType, OrderType } from '../../src/types/cart'
import {
  activity_detail_new,
  activity_participation,
  activity_record_save,
  bargain_detail,
  bargain_order,
  order_cancel,
  order_create,
  order_detail,
  order_pay,
  purchase_buy,
  purchase_list,
  team_detail,
} from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'

const { team, bargain } = ActivityType
// Ids of activities
/** The price falls from 218 to 128.04 yuan. In floating-point numbers, the difference isn't exactly 89.96. */
const BARGAIN = 501
const OTHER_BARGAIN = 502
const TEAM_OF_TWO = 305
/** No simulated users join these teams, which expire after a minute. */
const REAL_USERS_ONLY_TEAM = 302
/** Phone numbers of the users. `STARTER` starts the bargains and teams. */
const [STARTER, FRIEND, OTHER_USER] = ['13911110001', '13911110002', '13911110003']

let server: ReturnType<typeof connect>['server']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  ;({ server } = connect())
  signInUser(STARTER)
})
afterEach(() => vi.useRealTimers())
const wait = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

const startActivityRecord = async (acpId: number, type: ActivityType) =>
  Number(await callServer('POST', activity_record_save, { acpId, type }))
const cutPrice = (superiorId: number) =>
  callServer('POST', activity_record_save, { acpId: BARGAIN, type: bargain, superiorId })

/** Adds an immediate purchase and returns the id of its line. `aprId` is the id of the bargain or team. */
async function addPurchase(activityId: number, type: ActivityType, aprId?: number) {
  const activity = (await callServer('GET', activity_detail_new, { id: activityId, type })) as ActivityProduct
  const { productId, skuId } = activity
  return callServer('POST', purchase_buy, { productId, skuId, quantity: 1, activityId, aprId })
}
async function placeOrder(lineId: string, orderType: number) {
  const buyer = { userName: '林晚', phone: '13911110001', merchantId: 1 }
  const delivery = { mode: DeliveryMode.pickup, addressId: 1 }
  const request = { ids: lineId, orderType, couponIds: '', node: '', ...delivery, ...buyer }
  return Number(await callServer('POST', order_create, request as never))
}
async function pay(id: number) {
  const { payUrl } = await callServer('POST', order_pay, { id })
  await server.request(payUrl!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
}
/** Orders through a team and returns the id of the unpaid order. */
const joinTeam = async (activityId: number, teamId: number) =>
  placeOrder(await addPurchase(activityId, team, teamId), OrderType.team)
const orderState = async (id: number) => (await callServer('GET', order_detail, { id })).state
const teamState = async (id: number) => (await callServer('GET', team_detail, { id })).aprList.groupMainP.state
async function refusalMessage(request: Promise<unknown>): Promise<unknown> {
  await expect(request).rejects.toThrow('refused')
  return toast.value?.message
}

test('friends cut the price to exactly the lowest price, and only the user who started the bargain can buy at it, once', async () => {
  const id = await startActivityRecord(BARGAIN, bargain)
  expect(await startActivityRecord(BARGAIN, bargain)).toBe(id)
  expect(await refusalMessage(addPurchase(BARGAIN, bargain, id))).toBe('还没有砍到底价')
  const firstCut = Number(await cutPrice(id))
  expect(firstCut).toBeGreaterThan(0)
  expect(await refusalMessage(cutPrice(id))).toBe('您已经砍过价了')
  // In the meantime, simulated friends cut the price.
  wait(30)
  const { bargainingMoney, surplusMoney, aprList } = await callServer('GET', bargain_detail, { id })
  const cuts = aprList.groupList!.map(({ bargainingAmount }) => Math.round(Number(bargainingAmount) * 100))
  expect([bargainingMoney, surplusMoney, cuts.reduce((sum, it) => sum + it)]).toEqual([89.96, 0, 8996])

  signInUser(FRIEND)
  expect(await refusalMessage(addPurchase(BARGAIN, bargain, id))).toBe('只有发起人可以按底价购买')
  signInUser(STARTER)
  const lineId = await addPurchase(BARGAIN, bargain, id)
  const secondLineId = await addPurchase(BARGAIN, bargain, id)
  const [line] = await callServer('GET', purchase_list, { ids: lineId })
  expect(line).toMatchObject({ price: 128.04, activityType: bargain })
  const orderId = await placeOrder(lineId, OrderType.bargain)
  expect(await callServer('GET', order_detail, { id: orderId })).toMatchObject({ money: 128.04 })
  expect(await callServer('POST', bargain_order, { aprId: id })).toBe(orderId)
  expect(await refusalMessage(placeOrder(secondLineId, OrderType.bargain))).toBe('该砍价已下单，请在订单中查看')
  await callServer('POST', order_cancel, { id: orderId })
  expect(await callServer('POST', bargain_order, { aprId: id })).toBeUndefined()
})

test('a purchase without a bargain costs the regular price, and one through the bargain of another activity is rejected', async () => {
  const [line] = await callServer('GET', purchase_list, { ids: await addPurchase(BARGAIN, bargain) })
  expect(line!.price).toBeGreaterThan(200)
  const id = await startActivityRecord(OTHER_BARGAIN, bargain)
  expect(await refusalMessage(addPurchase(BARGAIN, bargain, id))).toBe('活动不存在')
})

test("ships a team's orders only when the team is full and everyone has paid, and rejects orders for a full team", async () => {
  const id = await startActivityRecord(TEAM_OF_TWO, team)
  expect(await startActivityRecord(TEAM_OF_TWO, team)).toBe(id)
  const startersOrderId = await joinTeam(TEAM_OF_TWO, id)
  expect(await refusalMessage(addPurchase(TEAM_OF_TWO, team, id))).toBe('您已在该团中，请在订单中查看')
  signInUser(OTHER_USER)
  const lateLineId = await addPurchase(TEAM_OF_TWO, team, id)
  signInUser(FRIEND)
  const friendsOrderId = await joinTeam(TEAM_OF_TWO, id)
  await pay(friendsOrderId)
  signInUser(OTHER_USER)
  expect(await refusalMessage(placeOrder(lateLineId, OrderType.team))).toBe('该团参与人数已满')
  signInUser(FRIEND)
  wait(20)
  expect([await teamState(id), await orderState(friendsOrderId)]).toEqual([TeamState.forming, OrderState.toShip])
  signInUser(STARTER)
  await pay(startersOrderId)
  expect(await teamState(id)).toBe(TeamState.succeeded)
  wait(20)
  expect(await orderState(startersOrderId)).toBeGreaterThan(OrderState.toShip)
})

test('when a team is not full in time, its paid order is refunded once, its unpaid order is cancelled, and its starter can start another team', async () => {
  const id = await startActivityRecord(REAL_USERS_ONLY_TEAM, team)
  const paidOrderId = await joinTeam(REAL_USERS_ONLY_TEAM, id)
  await pay(paidOrderId)
  signInUser(FRIEND)
  const unpaidOrderId = await joinTeam(REAL_USERS_ONLY_TEAM, id)
  wait(61)
  expect([await teamState(id), await orderState(unpaidOrderId)]).toEqual([TeamState.failed, OrderState.cancelled])
  signInUser(STARTER)
  wait(60)
  const { state, orderRefundList, payMoney } = await callServer('GET', order_detail, { id: paidOrderId })
  expect([state, orderRefundList!.length, orderRefundList![0]!.refundMoney]).toEqual([
    RefundState.refunded,
    1,
    payMoney,
  ])
  const query = { acpId: REAL_USERS_ONLY_TEAM, type: team, initOrPart: ParticipationRole.starter }
  expect(await callServer('GET', activity_participation, query)).toEqual({ state: 0 })
  expect(await startActivityRecord(REAL_USERS_ONLY_TEAM, team)).not.toBe(id)
})

test.each([
  ['a bargain in an activity that has not started', 504, bargain, '活动还未开始'],
  ['a bargain in an activity that is sold out', 506, bargain, '活动产品已售罄'],
  ['a team in an activity that has ended', 308, team, '活动已结束'],
])('rejects starting %s', async (_, activityId, type, message) => {
  expect(await refusalMessage(startActivityRecord(activityId, type))).toBe(message)
})
