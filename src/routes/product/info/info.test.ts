import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import { user_save } from '@/types/endpoints'

test("requires a valid real name, and doesn't store the ID card number on the device", async () => {
  const server = connect()
  signInUser()
  const { app, press } = await openAppWith(server, 'product/info/info')
  const fill = (placeholder: string, text: string) => app.find(`[placeholder="${placeholder}"]`).setValue(text)
  await fill('请输入真实姓名', '林')
  await fill('请输入身份证号码', '310106199001011234')
  await app.find('.page:not(.covered) form').trigger('submit')
  expect(toast.value?.message).toBe('请输入正确真实姓名（至少2位汉字）')

  await fill('请输入真实姓名', '林雾')
  await press('性别男')
  await press('确认')
  await app.find('.page:not(.covered) form').trigger('submit')
  await server.settled()
  expect(server.requestsTo(user_save).map((it) => it.fields)).toMatchObject([
    { cardNo: '310106199001011234', gender: '1' },
  ])
  expect(getStorage('userInfo')).toMatchObject({ id: 1, realName: '林雾', mobile: '13800000001' })
  expect(JSON.stringify({ ...localStorage })).not.toContain('310106199001011234')
  expect(activePage.value?.route).toBe('pages/user/user')
})

test('keeps unsaved input after a visit to another page', async () => {
  const server = connect()
  signInUser()
  const { app, rendered } = await openAppWith(server, 'product/info/info')
  const nicknameField = () => app.find<HTMLInputElement>('[placeholder="请输入昵称"]')
  await nicknameField().setValue('还没保存')
  openPage('mine/set/index')
  await rendered()
  goBack()
  await rendered()
  expect(nicknameField().element.value).toBe('还没保存')
})
