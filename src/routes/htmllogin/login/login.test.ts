import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { getStorage } from '@/kit/storage'

const MOBILE = '13912345678'
/** The stand-in server accepts the last six digits of the mobile number as SMS code and as password. */
const CODE_OR_PASSWORD = MOBILE.slice(-6)

test.each([
  { method: 'code', inputLabel: '短信验证码', emptyInputMessage: '请输入验证码' },
  { method: 'password', inputLabel: '密码', emptyInputMessage: '请输入密码' },
])(
  'signs in with mobile number and $method, once the agreement is accepted',
  async ({ method, inputLabel, emptyInputMessage }) => {
    const { app, settled } = await openApp('htmllogin/login/login')
    if (method === 'password') (activePage.value!.exposed!.swiLoginWay as () => void)()
    await settled()
    const page = app.find('.page:not(.covered)')
    const submit = async () => {
      await page.find('form').trigger('submit')
      await settled()
    }

    await page.find('[aria-label=手机号码]').setValue(MOBILE)
    await submit()
    expect(toast.value?.message).toBe(emptyInputMessage)
    if (method === 'code') await page.find('.get-code').trigger('click')
    await settled()
    await page.find(`[aria-label=${inputLabel}]`).setValue(CODE_OR_PASSWORD)
    await submit()
    expect(toast.value?.message).toBe('请先阅读并同意《用户隐私协议》')
    await page.find('[role=checkbox]').trigger('click')
    await submit()
    expect(getStorage('userInfo')).toMatchObject({ mobile: MOBILE })
    expect(getStorage('AUTH_TOKEN')).toBe(`user-${MOBILE}`)
    expect(activePage.value!.route).toBe('pages/home/index')
  },
)
