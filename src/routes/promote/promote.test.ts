import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { activePage, goBack, type Query } from '@/kit/pages'
import { ApplicationField, type CommissionOrder, type DistributionConfig } from '@/types/distribution'
import {
  distribution_apply,
  distribution_config,
  distribution_info,
  distribution_join,
  partner_list,
  settlement_list,
  settlement_total,
  user_info,
} from '@/types/endpoints'
import { sumInCents, formatCents } from '@/utils/money'
import { callServer } from '../../../tests/support/server'
import { requiredFieldCodes, formFromProfile, findProblem, toPayload } from './apply/parts/application'
import { thresholdOf } from './apply/parts/threshold'
import { type CommissionListKind, toCommissionInfo, commissionStateOf } from './parts/commissionOrders'
import { customerTabs } from './sales/parts/customerTabs'
import { missingFieldNames } from './team/parts/missingFields'

const path = (endpoint: string) => endpoint.split('?')[0]!
const PROMOTER_PHONE = '13800000005'

const completeForm = {
  title: '沈小满',
  phone: '13911110000',
  cardNo: '31010119900307771x',
  distriUserPhone: '13800000005',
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
  [{}, '请阅读并同意合伙人用户协议'],
])('rejects an application with %o: %s', (fields, problem) => {
  expect(findProblem({ ...completeForm, ...fields }, allFields, false, false)).toBe(problem)
})

test('submits only the requested fields, and the id of an existing recommender unchanged', () => {
  const form = {
    ...completeForm,
    distriUserPhone: formFromProfile({ pid: 843888 }).distriUserPhone,
    cardNo: '',
    birthday: '',
  }
  const requiredFields = requiredFieldCodes('4,1')
  expect(findProblem(form, requiredFields, true, true)).toBeUndefined()
  expect(toPayload(form, requiredFields)).toEqual({ title: '沈小满', distriUserPhone: '843888' })
  expect(formFromProfile({ pid: '0' }).distriUserPhone).toBe('')
})

test.each<[DistributionConfig, string, number]>([
  [{ distributionType: 1, distributionValue: 100.1, userValue: '33.4' }, '累计完成金额33.4元，还差66.7元', 33],
  [{ distributionType: 2, distributionValue: 3, userValue: 5 }, '累计完成5单，还差0单', 100],
  [{ distributionType: 4, distributionValue: 0 }, '累计邀请注册0人，还差0人', 100],
])('shows the progress towards the threshold %o', (programme, progress, percent) => {
  expect(thresholdOf(programme)).toMatchObject({ progress, percent })
})

test.each<[CommissionListKind, number, string | undefined]>([
  ['sales', 3, '已全额退款'],
  ['sales', 9, undefined],
  ['deals', 3, '已取消'],
  ['deals', 9, '已取消'],
  ['settlements', 3, undefined],
  ['settlements', 2, '已结算'],
])('in the list of %s, state %i is shown as %s', (list, state, text) => {
  expect(commissionStateOf(list, { state }).text).toBe(text)
})

test('keeps an order readable when its product list is malformed JSON', () => {
  expect(toCommissionInfo({ nickName: '小满', products: '[{"productName":' }).products).toEqual([])
  expect(toCommissionInfo({ products: '[{"productName":"潮汐邮局"},null]' }).products).toEqual(['潮汐邮局'])
})

test('shows the customer tabs configured for the programme, in a fixed order', () => {
  const names = (programme: DistributionConfig) => customerTabs(programme).map(({ name }) => name)
  expect(names({ salesStatisticsMethod: '4,1' })).toEqual(['全部', '直接客户', '自购'])
  expect(names({ distributionIsSubCommission: 1 })).toEqual(['全部', '直接客户', '自购'])
  expect(names({})).toEqual(['全部', '直接客户', '分销客户'])
})

test('lists the required profile fields that are missing, except the ID number, which has no input', () => {
  expect(missingFieldNames({ nickName: '小满', gender: 0 }, '1,2,3,4,5,6')).toEqual(['电话', '生日', '性别'])
  expect(missingFieldNames({}, 4)).toEqual([])
})

/** Opens a page as the user with this phone number; `answers` are the server's responses by endpoint. */
async function open(mobile: string, route: string, answers: Record<string, unknown> = {}, query?: Query) {
  const connection = connect()
  signInUser(mobile)
  for (const [endpoint, answer] of Object.entries(answers)) connection.network.responses[path(endpoint)] = answer
  return { ...connection, ...(await openAppWith(connection, route, query)) }
}

test('keeps the input after viewing the agreement, and submits once despite a dropped response', async () => {
  const programme = { distributionIsExamine: 0, distributionNeedParam: '1,6' }
  const { app, network, press, rendered, requestsTo } = await open('13911110001', 'promote/apply/apply', {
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
    isDistriUser: 2,
    nickName: '乐迷0001',
    mobile: '13911110001',
    birthday: '1990-03-07',
  }
  await press('申请成为合伙人')
  expect(requestsTo(path(distribution_apply)).map(({ fields }) => fields)).toEqual([
    { v: '1.6', title: '沈小满', sex: '1' },
  ])
  expect(activePage.value?.route).toBe('promote/team/team')
})

test('recognises on the next tap that an application was saved despite a dropped response', async () => {
  const { network, press, rendered, requestsTo } = await open('13911110001', 'promote/apply/apply', {
    [distribution_config]: { distributionIsExamine: 1 },
  })
  await press('我已阅读并了解')
  network.responses[path(distribution_apply)] = network.responses[user_info] = new Response('', { status: 502 })
  await press('申请成为合伙人')
  network.responses[user_info] = { isDistriUser: 1 }
  await press('《申请成为合伙人协议》')
  goBack()
  await rendered()
  await press('申请成为合伙人')
  expect([requestsTo(path(distribution_apply)).length, activePage.value?.route]).toEqual([1, 'promote/status/status'])
})

test('opens the status page if the application is accepted while the user reads the agreement', async () => {
  const { network, press, tap, rendered } = await open('13911110001', 'promote/apply/apply', {
    [distribution_config]: { distributionIsExamine: 1 },
  })
  let respond: (answer: null) => void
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
  const { readText } = await open('13911110001', 'promote/apply/apply', failedResponse)
  expect(readText()).toContain('加载失败')
  expect(readText()).not.toContain('申请成为合伙人')
})

test.each([
  [0, 0, true],
  [1, 0, false],
  [0, undefined, false],
])(
  'opening the centre with distributionApply %o and user state %o joins the programme: %o',
  async (apply, state, joins) => {
    const { sentRequests } = await open('13911110008', 'promote/team/team', {
      [distribution_config]: { distributionApply: apply },
      [user_info]: { isDistriUser: state, nickName: '乐迷' },
    })
    const requestedPaths = sentRequests.map((it) => it.path)
    expect(requestedPaths.includes(distribution_join)).toBe(joins)
    if (joins)
      expect(requestedPaths.indexOf(distribution_join)).toBeLessThan(requestedPaths.indexOf(path(distribution_info)))
  },
)

test('the totals in the centre match the lists behind them', async () => {
  const { readText, press, rendered } = await open(PROMOTER_PHONE, 'promote/team/team')
  const readAmount = (name: string) => RegExp(`￥([\\d.]+)${name}`).exec(readText())![1]!
  const [waiting, month] = [readAmount('待结算'), readAmount('本月收入')]
  const customers = await Promise.all([0, 1].map((type) => callServer('GET', partner_list, { type, limit: 100 })))
  const salesAmounts = customers.flatMap(({ list = [] }) => list.map(({ money }) => money))
  expect(formatCents(sumInCents(...salesAmounts))).toBe(readAmount('销售额'))
  await press(/待结算/)
  expect(readText()).toContain(`总计 ￥${waiting}`)
  expect(activePage.value?.title).toBe('带结算')
  goBack()
  await rendered()
  await press(/本月收入/)
  expect(readText()).toContain(`总计 ￥${month}`)
  expect(activePage.value?.title).toBe('本月收入')
})

test('shows the total of the selected period, or "--" if it fails to load', async () => {
  const order: CommissionOrder = { nickName: '小满', orderMoney: 238, money: 11.9, state: 2 }
  const answers = { [settlement_list]: [order], [settlement_total]: { data: 11.9 } }
  const query = { state: 2, timeIndex: 0 }
  const { network, readText, press, requestsTo } = await open(
    PROMOTER_PHONE,
    'promote/settleDetail/settleDetail',
    answers,
    query,
  )
  expect(readText()).toContain('总计 ￥11.9')
  network.responses[settlement_total] = new Response('', { status: 502 })
  await press('全部')
  await press('今天')
  expect(requestsTo(settlement_list).at(-1)!.fields).toMatchObject({ state: '2', timeType: '0' })
  expect(readText()).toContain('总计 ￥--')
})
