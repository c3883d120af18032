import { afterEach, expect, test, vi } from 'vitest'
import { closeLayer } from '@/kit/layers'
import { front, openPage, type Query } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { profile_login, wechat_mobile } from '@/types/endpoints'
import { codeKey } from '../../../../server/operator/programCodeRoutes'
import { openApp } from '../../../../tests/support/app'

const NUMBER = '13912345678'
const CODE = NUMBER.slice(-6)

afterEach(() => void delete phone.miniProgram)

/** The page as it opens on top of one that needs a user. */
async function openAuthorize(query?: Query, configRes = '{}') {
  const opened = await openApp('pages/about/about')
  setStorage('configRes', configRes)
  const inFront = () => opened.app.find('.page:not(.covered)')
  const arrive = async (route: string) => {
    await opened.drawn()
    expect(front.value?.route).toBe(route)
  }
  /** Proves the number in the form that is in front. */
  async function proveNumber() {
    await inFront().find('[aria-label=手机号码]').setValue(NUMBER)
    await opened.press('获取验证码')
    await inFront().find('[aria-label=短信验证码]').setValue(CODE)
    const tick = inFront().find('[role=checkbox]')
    if (tick.exists()) await tick.trigger('click')
    await inFront().find('form').trigger('submit')
    await opened.settled()
  }
  openPage('pages/authorize/authorize', query)
  await arrive('pages/authorize/authorize')
  return { ...opened, arrive, proveNumber }
}

test.each([
  ['signing in leads back to the page that needed a user', undefined, 'pages/about/about'],
  ['an invitation leads on to the home tab', { scene: codeKey(5, '5_isPromote') }, 'pages/home/index'],
])('%s', async (_, query, end) => {
  const page = await openAuthorize(query)
  await page.press('授权登录')
  await page.arrive('pages/applogin/index')
  await page.proveNumber()
  await page.arrive(end)
  expect(getStorage('userInfo')).toMatchObject({ mobile: NUMBER })
  expect(getStorage('distribution')).toMatchObject({ distributionSmallShopOpen: 1 })
  expect(getStorage('pidCode')).toBe(query ? '5' : '')
})

test('the back key refuses the privacy guide, and so leaves the page', async () => {
  await openAuthorize()
  await vi.waitUntil(closeLayer)
  expect([front.value!.route, getStorage('agnXY')]).toEqual(['pages/about/about', ''])
})

test('who has no number binds one where the shop asks for it', async () => {
  const page = await openAuthorize(undefined, '{"user_bind_mobile":"1"}')
  setStorage('AUTH_TOKEN', 'chat-union-7')
  setStorage('userInfo', { id: 7, token: 'chat-union-7' })
  await page.press('授权登录')
  expect(front.value!.title).toBe('绑定手机号')
  await page.press('微信手机号快捷绑定')
  await page.arrive('topic/bind/index')
  await page.proveNumber()
  await page.arrive('pages/about/about')
  expect(getStorage('userInfo')).toMatchObject({ mobile: NUMBER })
})

test('inside the messaging platform its own account and number do', async () => {
  const keys = { sessionKey: 'key', iv: 'iv', parentId: '9' }
  phone.miniProgram = {
    session: async () => ({ session_key: 'key', openid: 'open-7', unionid: 'union-7' }),
    profile: async () => ({ encryptedData: 'profile', iv: 'iv' }),
    phoneNumber: async () => ({ encryptedData: NUMBER, iv: 'iv' }),
  }
  const page = await openAuthorize(undefined, '{"user_bind_mobile":"1"}')
  setStorage('pidCode', '9')
  await page.press('授权登录')
  expect(page.sentTo(profile_login)[0]!.fields).toEqual({ ...keys, openId: 'open-7', encryptedData: 'profile' })
  await page.press('微信手机号快捷绑定')
  expect(page.sentTo(wechat_mobile)[0]!.fields).toEqual({ ...keys, encryptedData: NUMBER })
  await page.arrive('pages/about/about')
  expect(getStorage('userInfo')).toMatchObject({ mobile: NUMBER })
})
