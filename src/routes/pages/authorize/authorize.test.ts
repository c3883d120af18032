import { afterEach, expect, test, vi } from 'vitest'
import { closeLayer } from '@/kit/layers'
import { activePage, openPage, type Query } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { profile_login, wechat_mobile } from '@/types/endpoints'
import { encodeScene } from '../../../../server/operator/programCodeRoutes'
import { openApp } from '../../../../tests/support/app'
import { testMiniProgram } from '../../../../tests/support/miniProgram'

const MOBILE = '13912345678'
/** The stand-in server accepts the last six digits of the mobile number as its verification code. */
const CODE = MOBILE.slice(-6)
/** Program code with which user 5 invites others. */
const INVITATION = encodeScene(5, '5_isPromote')

afterEach(() => void delete phone.miniProgram)

/** Opens the page on top of the about page. `configRes` is the stored configuration. */
async function openAuthorize(query?: Query, configRes = '{}') {
  const page = await openApp('pages/about/about')
  setStorage('configRes', configRes)
  const visiblePage = () => page.app.find('.page:not(.covered)')
  const expectActivePage = async (route: string) => {
    await page.rendered()
    expect(activePage.value?.route).toBe(route)
  }
  /** Fills in and submits the phone number form of the active page. */
  async function submitNumberAndCode() {
    await visiblePage().find('[aria-label=手机号码]').setValue(MOBILE)
    await page.press('获取验证码')
    await visiblePage().find('[aria-label=短信验证码]').setValue(CODE)
    const agreementCheckbox = visiblePage().find('[role=checkbox]')
    if (agreementCheckbox.exists()) await agreementCheckbox.trigger('click')
    await visiblePage().find('form').trigger('submit')
    await page.settled()
  }
  openPage('pages/authorize/authorize', query)
  await expectActivePage('pages/authorize/authorize')
  return { ...page, expectActivePage, submitNumberAndCode }
}

test.each([
  ['signing in returns to the previous page', undefined, 'pages/about/about'],
  ['signing in from an invitation opens the home tab', { scene: INVITATION }, 'pages/home/index'],
])('%s', async (_, query, finalRoute) => {
  const page = await openAuthorize(query)
  await page.press('授权登录')
  await page.expectActivePage('pages/applogin/index')
  await page.submitNumberAndCode()
  await page.expectActivePage(finalRoute)
  expect(getStorage('userInfo')).toMatchObject({ mobile: MOBILE })
  expect(getStorage('distribution')).toMatchObject({ distributionSmallShopOpen: 1 })
  const referrerId = getStorage('pidCode')
  expect(referrerId).toBe(query ? '5' : '')
})

test('the back key declines the privacy notice and closes the page', async () => {
  await openAuthorize()
  // Closes the uppermost layer, as the back key does. Returns false until the notice is open.
  await vi.waitUntil(closeLayer)
  const isNoticeAccepted = getStorage('agnXY')
  expect([activePage.value!.route, isNoticeAccepted]).toEqual(['pages/about/about', ''])
})

test('a user without a mobile number has to bind one if the configuration requires it', async () => {
  const page = await openAuthorize(undefined, '{"user_bind_mobile":"1"}')
  // Tokens with the prefix `chat-` belong to users who have signed in with WeChat.
  setStorage('AUTH_TOKEN', 'chat-union-7')
  setStorage('userInfo', { id: 7, token: 'chat-union-7' })
  await page.press('授权登录')
  expect(activePage.value!.title).toBe('绑定手机号')
  await page.press('微信手机号快捷绑定')
  await page.expectActivePage('topic/bind/index')
  await page.submitNumberAndCode()
  await page.expectActivePage('pages/about/about')
  expect(getStorage('userInfo')).toMatchObject({ mobile: MOBILE })
})

test('in a mini program, signs in with the WeChat account and its mobile number', async () => {
  const referrerId = '9'
  const commonFields = { sessionKey: 'key', iv: 'iv', parentId: referrerId }
  phone.miniProgram = {
    ...testMiniProgram,
    requestPhoneNumber: async () => ({ encryptedData: MOBILE, iv: 'iv' }),
  }
  const page = await openAuthorize(undefined, '{"user_bind_mobile":"1"}')
  setStorage('pidCode', referrerId)
  await page.press('授权登录')
  expect(page.requestsTo(profile_login)[0]!.fields).toEqual({
    ...commonFields,
    openId: 'open-7',
    encryptedData: 'profile',
  })
  await page.press('微信手机号快捷绑定')
  expect(page.requestsTo(wechat_mobile)[0]!.fields).toEqual({ ...commonFields, encryptedData: MOBILE })
  await page.expectActivePage('pages/about/about')
  expect(getStorage('userInfo')).toMatchObject({ mobile: MOBILE })
})
