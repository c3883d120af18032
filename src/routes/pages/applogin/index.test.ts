import { afterEach, expect, test, vi } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { redirectIndex } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import type { UserInfo } from '@/types/account'
import { equipment_save, mobile_bind_mobile, mobile_login, sms_login, wechat_login } from '@/types/endpoints'

const MOBILE = '13912345678'
/** The stand-in server accepts the last six digits of the mobile number as its verification code. */
const CODE = MOBILE.slice(-6)
/** Buttons of the dialog that asks which WeChat test account signs in. */
const WECHAT_ACCOUNT = { new: 1, temporary: 2 }

afterEach(() => void vi.useRealTimers())

/** Opens the sign-in page on top of the about page. `configRes` is the stored configuration; none if empty. */
async function openSignIn(platform: 'android' | 'ios' | 'other' = 'android', configRes = '{}') {
  vi.spyOn(phone, 'platform').mockReturnValue(platform)
  const page = await openApp('pages/about/about')
  if (configRes) setStorage('configRes', configRes)
  const visiblePage = () => page.app.find('.page:not(.covered)')
  const type = (label: string, text: string) => visiblePage().find(`[aria-label="${label}"]`).setValue(text)
  const submit = () => visiblePage().find('form').trigger('submit')
  const expectActivePage = async (route: string) => {
    await page.rendered()
    expect(activePage.value?.route).toBe(route)
  }
  redirectIndex()
  await expectActivePage('pages/applogin/index')
  return { ...page, type, submit, expectActivePage }
}

async function submitNumberAndCode({ type, press, submit }: Awaited<ReturnType<typeof openSignIn>>) {
  await type('手机号码', MOBILE)
  await press('获取验证码')
  await type('短信验证码', CODE)
  await submit()
}

test('submitting the mobile number and code twice signs in once, registers the device and closes the page', async () => {
  const page = await openSignIn()
  setStorage('pushCid', 'phone-1')
  await page.press('已阅读并同意')
  await submitNumberAndCode(page)
  await page.submit()
  await page.expectActivePage('pages/about/about')

  expect(getStorage('userInfo')).toMatchObject({ mobile: MOBILE })
  expect(page.requestsTo(mobile_login)).toHaveLength(1)
  expect(page.requestsTo(equipment_save)[0]).toMatchObject({
    fields: { userType: '1', equipmentCode: 'phone-1' },
    headers: { authorityToken: `user-${MOBILE}` },
  })
})

test('if the sign-in response arrives after the user has gone back, the page below shows the signed-in user', async () => {
  const page = await openSignIn()
  goBack()
  // The order list requires signing in.
  openPage('mine/order/order')
  await page.expectActivePage('pages/applogin/index')
  await page.press('已阅读并同意')
  let respond: (response: Response) => void
  page.network.responses[mobile_login] = new Promise((resolve) => (respond = resolve))
  void submitNumberAndCode(page)
  await vi.waitFor(() => expect(page.requestsTo(mobile_login)).toHaveLength(1))
  goBack()
  const requestOptions = { method: 'POST', headers: { authorityToken: getStorage('AUTH_TOKEN') } }
  respond!(await page.server.request(`${mobile_login}?mobile=${MOBILE}&code=${CODE}`, requestOptions))
  await page.expectActivePage('mine/order/order')
  expect(page.readText()).not.toContain('登录后即可查看')
})

test.each([
  ['a new account', WECHAT_ACCOUNT.new, undefined],
  ['a temporary account', WECHAT_ACCOUNT.temporary, undefined],
  [
    'a temporary account that already has a number',
    WECHAT_ACCOUNT.temporary,
    { id: 7, token: 'chat-union-7', isTmpAccount: true, mobile: MOBILE },
  ],
])(
  'after WeChat sign-in, %s must bind a mobile number, which replaces the token',
  async (_, account, loginResponse) => {
    const page = await openSignIn()
    if (loginResponse) page.network.responses[wechat_login] = loginResponse
    await page.press('已阅读并同意')
    await page.press('微信登录')
    dialogs[0]!.answer(account)
    await page.expectActivePage('topic/bind/index')
    const temporaryToken = getStorage('AUTH_TOKEN')

    await submitNumberAndCode(page)
    await page.expectActivePage('pages/about/about')
    expect(page.requestsTo(mobile_bind_mobile)[0]!.headers.authorityToken).toBe(temporaryToken)
    expect(getStorage('AUTH_TOKEN')).toBe(`user-${MOBILE}`)
    expect(getStorage('userInfo')).toMatchObject({ mobile: MOBILE })
  },
)

test.each([
  ['', '', false, '请输入手机号'],
  ['139', '', false, '请输入验证码'],
  ['139', CODE, false, '请勾选协议'],
  [MOBILE, '000000', true, '验证码错误或已过期'],
])(
  'with number "%s", code "%s" and agreement accepted = %s, signing in shows %s',
  async (mobile, code, hasAgreed, message) => {
    const page = await openSignIn()
    await page.type('手机号码', mobile)
    await page.type('短信验证码', code)
    if (hasAgreed) await page.press('已阅读并同意')
    await page.submit()
    await page.settled()
    expect(toast.value?.message).toBe(message)
    expect(page.requestsTo(mobile_login)).toHaveLength(hasAgreed ? 1 : 0)
    expect(getStorage('userInfo')).toBe('')
    expect(activePage.value!.route).toBe('pages/applogin/index')
  },
)

test('a code can be requested for valid numbers only, and again after 60 seconds; closing the page stops the countdown', async () => {
  const page = await openSignIn()
  await page.type('手机号码', '1391234567')
  await page.press('获取验证码')
  expect(toast.value?.message).toBe('请输入11位有效手机号')

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  await page.type('手机号码', `+86 ${MOBILE}`)
  await page.press('获取验证码')
  const texts = new Set<string>()
  for (let second = 0; second < 60; second++) {
    texts.add(/\d+秒后再获取/.exec(page.readText())?.[0] ?? '')
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect([...texts]).toEqual(Array.from({ length: 59 }, (_, index) => `${59 - index}秒后再获取`))

  await page.press('获取验证码')
  expect(page.requestsTo(sms_login).map(({ fields }) => fields.mobile)).toEqual([MOBILE, MOBILE])
  expect(vi.getTimerCount()).toBe(1)
  goBack()
  await page.settled()
  expect(vi.getTimerCount()).toBe(0)
})

test('if the response to signing in or binding a number is lost, the user can sign in with a new code at once', async () => {
  const page = await openSignIn()
  const originalFetch = fetch
  let droppedPath = ''
  vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
    const response = await originalFetch(url, options)
    if (url !== droppedPath) return response
    droppedPath = ''
    throw new TypeError('response lost')
  })
  await page.press('已阅读并同意')
  droppedPath = mobile_login
  await submitNumberAndCode(page)
  await page.settled()
  expect(page.readText()).toContain('获取验证码')

  await page.press('微信登录')
  dialogs[0]!.answer(WECHAT_ACCOUNT.new)
  await page.expectActivePage('topic/bind/index')
  droppedPath = mobile_bind_mobile
  await submitNumberAndCode(page)
  await page.settled()
  // The number was bound although the response was lost, so the old token is invalid.
  await page.submit()
  await page.expectActivePage('pages/applogin/index')
  await page.press('已阅读并同意')
  await submitNumberAndCode(page)
  await page.expectActivePage('pages/about/about')
})

test("a sign-in that completes while the agreement is open doesn't close the agreement", async () => {
  const page = await openSignIn()
  let respond: (user: UserInfo) => void
  page.network.responses[mobile_login] = new Promise<UserInfo>((resolve) => (respond = resolve))
  await page.press('已阅读并同意')
  await page.type('手机号码', MOBILE)
  await page.type('短信验证码', CODE)
  await page.submit()
  await page.tap('《服务协议》')
  await vi.dynamicImportSettled()
  respond!({ id: 7, token: `user-${MOBILE}`, mobile: MOBILE })
  await page.settled()
  expect(activePage.value!.title).toBe('服务协议')
  goBack()
  await page.expectActivePage('pages/about/about')
})

// On iOS, WeChat sign-in needs the app store's approval (`iosPassed`). Without a stored configuration it is hidden.
test.each([
  ['android', '{"iosPassed":0}', true],
  ['ios', '{"iosPassed":1}', true],
  ['ios', '{"iosPassed":0}', false],
  ['other', '{"iosPassed":1}', false],
  ['android', '', false],
] as const)(
  'on %s with the configuration "%s", WeChat sign-in is available: %s',
  async (platform, configRes, isAvailable) => {
    const page = await openSignIn(platform, configRes)
    expect(page.readText().includes('其他方式登录')).toBe(isAvailable)
  },
)
