import { expect, test, vi } from 'vitest'
import { testMiniProgram } from '../../tests/support/miniProgram'
import { showWidget } from '../../tests/support/widget'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { profile_login } from '@/types/endpoints'
import ProductLogin from './ProductLogin.vue'

test("signs in with the user's WeChat account, and sends the id of the stored referrer", async () => {
  phone.miniProgram = testMiniProgram
  const referrerId = '9'
  const sheet = await showWidget(ProductLogin, {})
  setStorage('pidCode', referrerId)
  await sheet.press('授权登录')
  await vi.waitUntil(() => sheet.events().includes('hidePopupLogin'))
  expect(sheet.requestsTo(profile_login)[0]!.fields).toEqual({
    sessionKey: 'key',
    openId: 'open-7',
    unionid: 'union-7',
    encryptedData: 'profile',
    iv: 'iv',
    parentId: referrerId,
  })
  expect(getStorage('userInfo')).toMatchObject({ pid: referrerId })
})
