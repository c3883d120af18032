import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { getStorage } from '@/kit/storage'

const NUMBER = '13912345678'

test.each([
  ['code', '短信验证码', '请输入验证码'],
  ['password', '密码', '请输入密码'],
])('signs in with mobile number and %s, once the agreement is accepted', async (way, label, missing) => {
  const { app, settled } = await openApp('htmllogin/login/login')
  if (way === 'password') (activePage.value!.exposed!.swiLoginWay as () => void)()
  await settled()
  const page = app.find('.page:not(.covered)')
  const submit = async () => {
    await page.find('form').trigger('submit')
    await settled()
  }

  await page.find('[aria-label=手机号码]').setValue(NUMBER)
  await submit()
  expect(toast.value?.message).toBe(missing)
  if (way === 'code') await page.find('.get-code').trigger('click')
  await settled()
  await page.find(`[aria-label=${label}]`).setValue(NUMBER.slice(-6))
  await submit()
  expect(toast.value?.message).toBe('请先阅读并同意《用户隐私协议》')
  await page.find('[role=checkbox]').trigger('click')
  await submit()
  expect(getStorage('userInfo')).toMatchObject({ mobile: NUMBER })
  expect(getStorage('AUTH_TOKEN')).toBe(`user-${NUMBER}`)
  expect(activePage.value!.route).toBe('pages/home/index')
})
