import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, type Query } from '@/kit/pages'
import {
  ApplicationField,
  type CommissionOrder,
  CommissionState,
  type DistributionConfig,
  DistributorState,
  SalesCustomerType,
} from '@/types/distribution'
import {
  distribution_apply,
  distribution_config,
  distribution_info,
  distribution_join,
  partner_count,
  partner_list,
  settlement_list,
  settlement_total,
  user_info,
} from '@/types/endpoints'
import { sumInCents, formatCents } from '@/utils/money'
import { callServer } from '../../../tests/support/server'
import { requiredFieldCodes, formFromProfile, findProblem, toPayload } from './apply/parts/application'
import { thresholdOf } from './apply/parts/threshold'
import { type CommissionListKind, orderDetails, commissionStateOf } from './parts/commissionOrders'
import { customerTabs } from './sales/parts/customerTabs'
import { missingFieldNames } from './team/parts/missingFields'

/** Removes the query that some endpoints contain. */
const path = (endpoint: string) => endpoint.split('?')[0]!
const [DISTRIBUTOR_PHONE, NEW_USER_PHONE] = ['13800000005', '13911110001']
/** The stand-in server lets new users whose number ends in 8 join without an application. */
const DIRECT_JOINER_PHONE = '13911110008'

const completeForm = {
  title: '沈小满',
  phone: '13911110000',
  cardNo: '31010119900307771x',
  distriUserPhone: DISTRIBUTOR_PHONE,
  birthday: '1990-03-07',
  gender: 2,
}
const allFields = Object.values(ApplicationField)

test.each([
  [{ title: '', phone: '' }, '请填写申请人姓名'],
  [{ phone: '12911110000' }, '请填写正确的手机号码！'],
  [{ cardNo: '310101199013077715' }, '请填写正确的身份证信息！'],
  [{ distriUserPhone: '' }, '请填写推荐人手机号'],
  [{ distriUserPhone: '843888' }, '请填写正确的推荐人手机号码！'],
  [{ birthday: '' }, '请选择生日日期'],
  // All fields are valid, but the user hasn't accepted the agreement.
  [{}, '请阅读并同意合伙人用户协议'],
])('rejects an application with %o: %s', (fields, problem) => {
  const options = { hasReferrer: false, isAgreementAccepted: false }
  expect(findProblem({ ...completeForm, ...fields }, allFields, options)).toBe(problem)
})

test("submits only the required fields, and the referrer's id instead of a phone number if the user has a referrer", () => {
  const form = {
    ...completeForm,
    distriUserPhone: formFromProfile({ pid: 843888 }).distriUserPhone,
    cardNo: '',
    birthday: '',
  }
  const requiredFields = requiredFieldCodes([ApplicationField.referrer, ApplicationField.name].join())
  expect(findProblem(form, requiredFields, { hasReferrer: true, isAgreementAccepted: true })).toBeUndefined()
  expect(toPayload(form, requiredFields)).toEqual({ title: '沈小满', distriUserPhone: '843888' })
  expect(formFromProfile({ pid: '0' }).distriUserPhone).toBe('')
})

test.each<[DistributionConfig, string, number]>([
  [{ distributionType: 1, distributionValue: 100.1, userValue: '33.4' }, '累计完成金额33.4元，还差66.7元', 33],
  [{ distributionType: 2, distributionValue: 3, userValue: 5 }, '累计完成5单，还差0单', 100],
  [{ distributionType: 4, distributionValue: 0 }, '累计邀请注册0人，还差0人', 100],
])('shows how much the user still needs to join a programme with %o', (programme, progress, percent) => {
  expect(thresholdOf(programme)).toMatchObject({ progress, percent })
})

const { settled, cancelled } = CommissionState
const UNKNOWN_STATE = 9

test.each<[CommissionListKind, number, string | undefined]>([
  ['sales', cancelled, '已全额退款'],
  ['sales', UNKNOWN_STATE, undefined],
  ['deals', cancelled, '已取消'],
  ['deals', UNKNOWN_STATE, '已取消'],
  ['settlements', cancelled, undefined],
  ['settlements', settled, '已结算'],
])('in the list of %s, commissions in state %i have the label %s', (list, state, label) => {
  expect(commissionStateOf(list, { state }).text).toBe(label)
})

test('ignores malformed JSON and empty entries in the product list of an order', () => {
  expect(orderDetails({ products: '[{"productName":' }).productNames).toEqual([])
  expect(orderDetails({ products: '[{"productName":"潮汐邮局"},null]' }).productNames).toEqual(['潮汐邮局'])
})

test('shows the customer tabs configured for the programme, in a fixed order', () => {
  const names = (programme: DistributionConfig) => customerTabs(programme).map(({ name }) => name)
  const configuredTypes = [SalesCustomerType.own, SalesCustomerType.direct]
  expect(names({ salesStatisticsMethod: configuredTypes.join() })).toEqual(['全部', '直接客户', '自购'])
  expect(names({ distributionIsSubCommission: 1 })).toEqual(['全部', '直接客户', '自购'])
  expect(names({})).toEqual(['全部', '直接客户', '分销客户'])
})

test('lists the required fields that the profile lacks, except the ID number and the referrer', () => {
  expect(missingFieldNames({ nickName: '小满', gender: 0 }, allFields.join())).toEqual(['电话', '生日', '性别'])
  expect(missingFieldNames({}, ApplicationField.referrer)).toEqual([])
})

/** Opens a page as the user with this phone number. `responses` replaces the server's responses, by endpoint. */
async function open(mobile: string, route: string, responses: Record<string, unknown> = {}, query?: Query) {
  const connection = connect()
  signInUser(mobile)
  for (const [endpoint, response] of Object.entries(responses)) connection.network.responses[path(endpoint)] = response
  return { ...connection, ...(await openAppWith(connection, route, query)) }
}

test('keeps the input after viewing the agreement, and submits once despite a dropped response', async () => {
  const requiredFields = [ApplicationField.name, ApplicationField.gender]
  const programme = { distributionIsExamine: 0, distributionNeedParam: requiredFields.join() }
  const { app, network, press, rendered, requestsTo } = await open(NEW_USER_PHONE, 'promote/apply/apply', {
    [distribution_config]: programme,
  })
  const field = () => app.find<HTMLInputElement>('.page:not(.covered) input')
  await field().setValue('沈小满')
  await press('《申请成为合伙人协议》')
  goBack()
  await rendered()
  expect(field().element.value).toBe('沈小满')

  await press('我已阅读并了解')
  // The server has received the application, but its response is dropped.
  network.responses[path(distribution_apply)] = new Response('', { status: 502 })
  network.responses[user_info] = {
    isDistriUser: DistributorState.distributor,
    nickName: '乐迷0001',
    mobile: NEW_USER_PHONE,
    birthday: '1990-03-07',
  }
  await press('申请成为合伙人')
  // `v` is part of the endpoint, and `sex` 1 is the default.
  expect(requestsTo(path(distribution_apply)).map(({ fields }) => fields)).toEqual([
    { v: '1.6', title: '沈小满', sex: '1' },
  ])
  expect(activePage.value?.route).toBe('promote/team/team')
})

test("after a dropped response, the next tap doesn't submit the application again if the server has saved it", async () => {
  const { network, press, rendered, requestsTo } = await open(NEW_USER_PHONE, 'promote/apply/apply', {
    [distribution_config]: { distributionIsExamine: 1 },
  })
  await press('我已阅读并了解')
  network.responses[path(distribution_apply)] = network.responses[user_info] = new Response('', { status: 502 })
  await press('申请成为合伙人')
  network.responses[user_info] = { isDistriUser: DistributorState.inReview }
  // Returning from the agreement reloads the profile, which already has the new state.
  await press('《申请成为合伙人协议》')
  goBack()
  await rendered()
  await press('申请成为合伙人')
  expect([requestsTo(path(distribution_apply)).length, activePage.value?.route]).toEqual([1, 'promote/status/status'])
})

test('shows the status page instead of the form if the application arrives while the user reads the agreement', async () => {
  const { network, press, tap, rendered } = await open(NEW_USER_PHONE, 'promote/apply/apply', {
    [distribution_config]: { distributionIsExamine: 1 },
  })
  let respond: (data: null) => void
  network.responses[path(distribution_apply)] = new Promise((resolve) => (respond = resolve))
  await press('我已阅读并了解')
  await tap('申请成为合伙人')
  await tap('《申请成为合伙人协议》')
  respond!(null)
  await rendered()
  goBack()
  await rendered()
  expect(activePage.value?.route).toBe('promote/status/status')
})

test("shows an error instead of the form when the programme's settings fail to load", async () => {
  const failedResponse = { [distribution_config]: new Response('', { status: 502 }) }
  const { readText } = await open(NEW_USER_PHONE, 'promote/apply/apply', failedResponse)
  expect(readText()).toContain('加载失败')
  expect(readText()).not.toContain('申请成为合伙人')
})

/** Opens the distributor centre and returns the paths of the requests that it sends. */
async function openCentre(distributionApply: number, isDistriUser?: number) {
  const { sentRequests } = await open(DIRECT_JOINER_PHONE, 'promote/team/team', {
    [distribution_config]: { distributionApply },
    [user_info]: { isDistriUser, nickName: '乐迷' },
  })
  return sentRequests.map((it) => it.path)
}

test('opening the distributor centre first joins the programme if that needs no application', async () => {
  const requestedPaths = await openCentre(0, DistributorState.notJoined)
  expect(requestedPaths).toContain(distribution_join)
  expect(requestedPaths.indexOf(distribution_join)).toBeLessThan(requestedPaths.indexOf(path(distribution_info)))
})

test.each([
  ['the programme requires an application', 1, DistributorState.notJoined],
  ["the user's state is unknown", 0, undefined],
])("opening the distributor centre doesn't join the programme if %s", async (_, distributionApply, isDistriUser) => {
  expect(await openCentre(distributionApply, isDistriUser)).not.toContain(distribution_join)
})

test('the distributor centre asks for missing profile fields even if the server refuses to let the user join because of them', async () => {
  await open(DIRECT_JOINER_PHONE, 'promote/team/team', {
    [distribution_config]: { distributionApply: 0, distributionNeedParam: '2,5' },
    [distribution_join]: Response.json({ code: 1, msg: '请先完善资料' }),
    [user_info]: { isDistriUser: DistributorState.notJoined, nickName: '乐迷' },
  })
  expect(dialogs.map(({ content }) => content)).toEqual(['请您先完善必要的信息：电话,生日'])
})

test('the totals in the distributor centre match the lists that they link to', async () => {
  const { readText, press, rendered } = await open(DISTRIBUTOR_PHONE, 'promote/team/team')
  const readAmount = (name: string) => RegExp(`￥([\\d.]+)${name}`).exec(readText())![1]!
  const [waitingAmount, monthAmount] = [readAmount('待结算'), readAmount('本月收入')]
  // The customers referred by the distributor, and those referred by these customers.
  const customers = await Promise.all([0, 1].map((type) => callServer('GET', partner_list, { type, limit: 100 })))
  const salesAmounts = customers.flatMap(({ list = [] }) => list.map(({ money }) => money))
  expect(formatCents(sumInCents(...salesAmounts))).toBe(readAmount('销售额'))
  await press(/待结算/)
  expect(readText()).toContain(`总计 ￥${waitingAmount}`)
  expect(activePage.value?.title).toBe('带结算')
  goBack()
  await rendered()
  await press(/本月收入/)
  expect(readText()).toContain(`总计 ￥${monthAmount}`)
  expect(activePage.value?.title).toBe('本月收入')
})

test('the distributor centre keeps showing the previous number of customers if only that request fails', async () => {
  const { network, readText, press, rendered } = await open(DISTRIBUTOR_PHONE, 'promote/team/team')
  const readCustomerCount = () => /(\d+|--)所有客户/.exec(readText())![1]
  const customerCount = readCustomerCount()
  network.responses[partner_count] = new Response('', { status: 502 })
  await press('我要推广')
  goBack()
  await rendered()
  expect(readCustomerCount()).toBe(customerCount)
})

test('shows the total commission of the selected period, or "--" if the total fails to load', async () => {
  const order: CommissionOrder = { nickName: '小满', orderMoney: 238, money: 11.9, state: settled }
  const { network, readText, press, requestsTo } = await open(
    DISTRIBUTOR_PHONE,
    'promote/settleDetail/settleDetail',
    { [settlement_list]: [order], [settlement_total]: { data: 11.9 } },
    { state: settled, timeIndex: 0 },
  )
  expect(readText()).toContain('总计 ￥11.9')
  network.responses[settlement_total] = new Response('', { status: 502 })
  await press('全部')
  await press('今天')
  expect(requestsTo(settlement_list).at(-1)!.fields).toMatchObject({ state: String(settled), timeType: '0' })
  expect(readText()).toContain('总计 ￥--')
})
