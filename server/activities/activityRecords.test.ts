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
/**
 * Activity ids. The prices of `BARGAIN` differ by 89.96, which floating-point subtraction doesn't return exactly. No
 * simulated users join `TEAM_WITHOUT_GUESTS`.
 */
const [BARGAIN, TEAM_OF_TWO, TEAM_WITHOUT_GUESTS] = [501, 305, 302]
const [STARTER, FRIEND, OTHER] = ['13911110001', '13911110002', '13911110003']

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

async function addPurchase(activityId: number, type: ActivityType, aprId?: number) {
  const act = (await callServer('GET', activity_detail_new, { id: activityId, type })) as ActivityProduct
  return callServer('POST', purchase_buy, {
    productId: act.productId,
    skuId: act.skuId,
    quantity: 1,
    activityId,
    aprId,
  })
}
async function placeOrder(ids: string, orderType: number) {
  const buyer = { userName: '林晚', phone: '13911110001', merchantId: 1 }
  const request = { ids, orderType, mode: DeliveryMode.pickup, couponIds: '', node: '', addressId: 1, ...buyer }
  return Number(await callServer('POST', order_create, request as never))
}
async function pay(id: number) {
  const { payUrl } = await callServer('POST', order_pay, { id })
  await server.request(payUrl!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
}
const buy = async (activity: number, type: ActivityType, activityRecord: number) =>
  placeOrder(await addPurchase(activity, type, activityRecord), type === team ? OrderType.team : OrderType.bargain)
const stateOf = async (id: number) => (await callServer('GET', order_detail, { id })).state
const teamState = async (id: number) => (await callServer('GET', team_detail, { id })).aprList.groupMainP.state
async function refusalMessage(request: Promise<unknown>): Promise<unknown> {
  await expect(request).rejects.toThrow('refused')
  return toast.value?.message
}

test('friends cut the price down to the exact floor price; only the starter can buy at it, and only once', async () => {
  const id = await startActivityRecord(BARGAIN, bargain)
  expect(await startActivityRecord(BARGAIN, bargain)).toBe(id)
  expect(await refusalMessage(addPurchase(BARGAIN, bargain, id))).toBe('还没有砍到底价')
  const firstCut = Number(await cutPrice(id))
  expect(firstCut).toBeGreaterThan(0)
  expect(await refusalMessage(cutPrice(id))).toBe('您已经砍过价了')
  wait(30)
  const { bargainingMoney, surplusMoney, aprList } = await callServer('GET', bargain_detail, { id })
  const cuts = aprList.groupList!.map(({ bargainingAmount }) => Math.round(Number(bargainingAmount) * 100))
  expect([bargainingMoney, surplusMoney, cuts.reduce((sum, it) => sum + it)]).toEqual([89.96, 0, 8996])

  signInUser(FRIEND)
  expect(await refusalMessage(addPurchase(BARGAIN, bargain, id))).toBe('只有发起人可以按底价购买')
  signInUser(STARTER)
  const ids = await addPurchase(BARGAIN, bargain, id)
  const lateIds = await addPurchase(BARGAIN, bargain, id)
  expect((await callServer('GET', purchase_list, { ids }))[0]).toMatchObject({ price: 128.04, activityType: bargain })
  const orderId = await placeOrder(ids, OrderType.bargain)
  expect(await callServer('GET', order_detail, { id: orderId })).toMatchObject({ money: 128.04 })
  expect(await callServer('POST', bargain_order, { aprId: id })).toBe(orderId)
  expect(await refusalMessage(placeOrder(lateIds, OrderType.bargain))).toBe('该砍价已下单，请在订单中查看')
  await callServer('POST', order_cancel, { id: orderId })
  expect(await callServer('POST', bargain_order, { aprId: id })).toBeUndefined()
})

test('a purchase without a bargain costs the regular price, and one through the bargain of another activity is rejected', async () => {
  const [line] = await callServer('GET', purchase_list, { ids: await addPurchase(BARGAIN, bargain) })
  expect(line!.price).toBeGreaterThan(200)
  const id = await startActivityRecord(502, bargain)
  expect(await refusalMessage(addPurchase(BARGAIN, bargain, id))).toBe('活动不存在')
})

test("ships a team's orders only when the team is full and paid, and gives the last place to one order", async () => {
  const id = await startActivityRecord(TEAM_OF_TWO, team)
  expect(await startActivityRecord(TEAM_OF_TWO, team)).toBe(id)
  const starterOrder = await buy(TEAM_OF_TWO, team, id)
  expect(await refusalMessage(addPurchase(TEAM_OF_TWO, team, id))).toBe('您已在该团中，请在订单中查看')
  signInUser(OTHER)
  const lateIds = await addPurchase(TEAM_OF_TWO, team, id)
  signInUser(FRIEND)
  const second = await buy(TEAM_OF_TWO, team, id)
  await pay(second)
  signInUser(OTHER)
  expect(await refusalMessage(placeOrder(lateIds, OrderType.team))).toBe('该团参与人数已满')
  signInUser(FRIEND)
  wait(20)
  expect([await teamState(id), await stateOf(second)]).toEqual([TeamState.forming, OrderState.toShip])
  signInUser(STARTER)
  await pay(starterOrder)
  expect(await teamState(id)).toBe(TeamState.succeeded)
  wait(20)
  expect(await stateOf(starterOrder)).toBeGreaterThan(OrderState.toShip)
})

test("a team that isn't filled in time refunds each payment once and ships nothing", async () => {
  const id = await startActivityRecord(TEAM_WITHOUT_GUESTS, team)
  const paidOrderId = await buy(TEAM_WITHOUT_GUESTS, team, id)
  await pay(paidOrderId)
  signInUser(FRIEND)
  const unpaid = await buy(TEAM_WITHOUT_GUESTS, team, id)
  wait(61)
  expect([await teamState(id), await stateOf(unpaid)]).toEqual([TeamState.failed, OrderState.cancelled])
  signInUser(STARTER)
  wait(60)
  const { state, orderRefundList, payMoney } = await callServer('GET', order_detail, { id: paidOrderId })
  expect([state, orderRefundList!.length, orderRefundList![0]!.refundMoney]).toEqual([
    RefundState.refunded,
    1,
    payMoney,
  ])
  // A failed team doesn't prevent its starter from creating a new one.
  const query = { acpId: TEAM_WITHOUT_GUESTS, type: team, initOrPart: ParticipationRole.starter }
  expect(await callServer('GET', activity_participation, query)).toEqual({ state: 0 })
  expect(await startActivityRecord(TEAM_WITHOUT_GUESTS, team)).not.toBe(id)
})

test.each([
  [504, bargain, '活动还未开始'],
  [506, bargain, '活动产品已售罄'],
  [308, team, '活动已结束'],
])('rejects starting a bargain or team in activity %s (type %s): %s', async (activity, type, message) => {
  expect(await refusalMessage(startActivityRecord(activity, type))).toBe(message)
})
