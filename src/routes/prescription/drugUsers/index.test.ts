import { expect, test } from 'vitest'
import { drug_user_list } from '@/types/endpoints'
import { openApp, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

test('a correction after a dropped response updates the saved patient instead of adding another one', async () => {
  const { app, network, press } = await openApp('prescription/drugUsers/index')
  signInUser()
  const enter = (hint: string, text: string) => app.find(`[placeholder="${hint}"]`).setValue(text)
  await enter('请输入真实姓名', '林晚')
  await enter('请输入手机号码', '13800000001')
  await enter('请输入身份证号码', '310101900307123')
  network.droppedPath = 'all'
  await press('保存并使用')
  network.droppedPath = undefined
  await enter('请输入身份证号码', '310101900307125')
  await press('保存并使用')
  const patients = await callServer('GET', drug_user_list, { page: 1, limit: 10 })
  // The corrected number, converted from the old format with 15 digits.
  expect(patients.map(({ idCard }) => idCard)).toEqual(['310101199003071257'])
})
