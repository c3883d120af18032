import { beforeEach, expect, test } from 'vitest'
import { connect } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { getStorage, removeUserData, setStorage } from '../../src/kit/storage'
import {
  address_list,
  address_save,
  cancellation,
  logout,
  mobile_login,
  sms_login,
  user_centre,
  user_info,
  user_save,
} from '../../src/types/endpoints'

import { smsCodeFor } from './accounts'

const mobile = '13900000021'
async function signIn() {
  removeUserData()
  await callServer('POST', sms_login, { mobile })
  const user = await callServer('POST', mobile_login, { mobile, code: smsCodeFor(mobile) })
  setStorage('userInfo', user)
  setStorage('AUTH_TOKEN', user.token!)
  return user.token!
}
beforeEach(async () => {
  connect()
  await signIn()
})

test('rejects the old token after signing out, and returns the same account after signing in again', async () => {
  const { id } = await callServer('GET', user_centre)
  const oldToken = getStorage('AUTH_TOKEN')
  await callServer('POST', logout)
  expect(await signIn()).not.toBe(oldToken)
  expect((await callServer('GET', user_centre)).id).toBe(id)
  setStorage('AUTH_TOKEN', oldToken)
  await expect(callServer('GET', user_centre)).rejects.toThrow('signed-out')
})

test('signing in after deleting the account creates a new account without the old data', async () => {
  const address = { name: '林', phone: mobile, region: '浙江省', address: '西湖区', house: '1 号' }
  await callServer('POST', address_save, address)
  const { id } = await callServer('GET', user_centre)
  await callServer('POST', cancellation)
  await signIn()
  expect((await callServer('GET', user_centre)).id).not.toBe(id)
  expect((await callServer('GET', address_list)).list).toEqual([])
})

test("updating a profile keeps the fields that aren't sent", async () => {
  await callServer('POST', user_save, { nickName: '新名字', brief: '<p>听</p>', gender: 0 })
  await callServer('POST', user_save, { shopImg: '/a.png' })
  expect(await callServer('GET', user_info)).toMatchObject({
    nickName: '新名字',
    brief: '<p>听</p>',
    shopImg: '/a.png',
  })
})
