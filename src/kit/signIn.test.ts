import { beforeEach, expect, test } from 'vitest'
import { signedIn } from '../../tests/support/app'
import { openedPages, reLaunchTo } from './pages'
import { isAuth, isLogin, isLogins } from './signIn'
import { getStorage, setStorage } from './storage'

const SIGN_IN = 'pages/applogin/index'

beforeEach(() => {
  localStorage.clear()
  reLaunchTo('pages/home/index')
})

test('somebody is signed in', async () => {
  signedIn()
  expect([await isLogin(), isLogins(true), isAuth()]).toEqual([true, true, 1])
  expect(openedPages).toEqual([])
})

test('nobody is signed in: the check alone opens nothing, otherwise the sign-in page opens once', async () => {
  expect([await isLogin(true), isLogins(), isAuth()]).toEqual([false, false, undefined])
  expect(openedPages).toEqual([])
  expect(await isLogin()).toBe(false)
  expect(getStorage('REDIRECT_URL')).toBe('/pages/home/index')
  expect([await isLogin(), isLogins(true)]).toEqual([undefined, false])
  expect(openedPages.map((it) => it.route)).toEqual([SIGN_IN])
})

test('a user record without an id satisfies only the quick check', async () => {
  setStorage('userInfo', { id: '', token: '' })
  expect([isLogins(), await isLogin(true)]).toEqual([true, false])
})
